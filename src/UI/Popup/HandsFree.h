#pragma once

#include "engine/scene/Node.h"

class Button;

/// Keeps auto spin going when nobody is at the screen: a window that opened by itself goes on by itself after
/// seven seconds, and what follows there, or opens right after it, after four. It does then what its back key
/// does, which closes it and so declines what it asks. A window with something to collect has its button
/// tapped by that key:
///
///     BackKey::taps(onClick("root.btn_collect", [this] { collect(); }));
///
/// A window that the player has opened stays until he closes it, with all that he opens from there. One that
/// opened by itself waits for half a minute once he has touched it, and so does what his touch there opens.
///
/// The scene of a slot theme has one.
class HandsFree : public Node {
public:
    HandsFree();

    /// For a window whose back key leaves something behind that the player has won: it goes on by this
    /// button.
    static void taps(Button& button);
    /// Whether what opens now goes on by itself.
    static bool isOn();
    /// Whether the reels may be covered by what can wait. During auto spin they then run freely for three
    /// minutes, and what has become due meanwhile opens one after the other.
    static bool mayCover();
    /// For what has a countdown of its own, the node: the seconds until it goes on by itself, at most as many
    /// as given, which hold without auto spin.
    static double patience(const Node& countdown, double seconds);
    static constexpr double kForever = 1e9;

protected:
    void update(double seconds) override;

private:
    static HandsFree* current();
    /// Whether the topmost window waits to go on by itself.
    bool waits();
    void onTouch();
    bool wasTouchedJustNow() const;
    void goOn(Node& window);

    Node& line_;               // runs out while a window waits that has no countdown of its own
    double touchedAt_ = -1;    // on the clock
    bool isTouchFree_ = false; // it met no window that had opened by itself
    bool isCovered_ = false, isPlayers_ = false, isGoingOn_ = false;
    double nextPatience_ = 0; // for what opens while the reels are covered
    double freeSince_;        // when the reels were covered last, on the clock
    // Of the topmost window:
    Handle<Node> window_;
    double patience_ = 0, waited_ = 0; // since it opened, or was touched
    int tries_ = 0;
    Handle<const Node> countdown_;
};
