#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <vector>

/// Dispatches touches to the nodes under them, the topmost first.
class Touches {
public:
    /// A finger goes down, moves, lifts, or is taken away by the system. World points. A node that was hidden
    /// or removed meanwhile hears that the touch was cancelled.
    void begin(int id, Vec2 position);
    void move(int id, Vec2 position);
    void end(int id, Vec2 position);
    void cancel(int id);
    void cancelAll();

    /// A node that follows the finger takes it over from those inside and around it, which are told that it
    /// was cancelled.
    void capture(int id, Node& node);
    /// The same for those inside alone: the touch was no tap on any of them.
    void cancelInside(int id, const Node& node);
    /// Call when something opens or closes, or when the same button now does something else: a click means
    /// what was there a moment before.
    void onChange();
    /// Whether a click there would meet something that he can't have seen yet. So does the second one of a
    /// double click, when the first has closed, hidden or moved away what it met.
    bool isTooSoon(Vec2 position) const;
    /// When the player last put a finger down or lifted it, on the clock; -1 before that.
    double touchedAt() const { return touchedAt_; }
    Vec2 touchedWhere() const { return touched_; }
    /// Whether a node follows a finger now, and which node took the last touch (null when none did).
    bool isHeld(const Node& node) const;
    Node* lastTaker() const { return lastTaker_.get(); }

private:
    struct Finger {
        Touch touch;
        std::vector<Handle<Node>> followers; // in the order in which they are notified
    };
    Finger* finger(int id);
    /// True when a node that swallows took it.
    bool offer(Node& node, int id);
    void tell(int id, std::function<void(const Touch&)> TouchHandler::*what);
    void finish(int id, std::function<void(const Touch&)> TouchHandler::*what);
    void cancelFor(int id, const std::function<bool(const Node&)>& loses);
    bool isClickedGone() const;

    std::vector<Finger> fingers_;
    Handle<Node> lastTaker_;
    double touchedAt_ = -1, changedAt_ = -1;
    Vec2 touched_;        // where
    std::string clicked_; // the path of the node that took the player's last click
};
