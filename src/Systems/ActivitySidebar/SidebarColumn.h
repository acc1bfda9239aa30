#pragma once

#include "src/Systems/ActivitySidebar/SidebarGeometry.h"
#include "src/Systems/ActivitySidebar/SidebarSlots.h"

class Button;

/// The sidebar's window on its slots: it places them, and scrolls by finger, by mouse wheel, by its
/// two arrows and on request.
class SidebarColumn {
public:
    struct Hooks {
        std::function<void()> touched;  // a finger is on the column
        std::function<void()> tapped;   // ... and has left it without a drag
        std::function<void()> scrolled; // the list moves, or is about to
    };
    /// `frame` is the layout's `icons_node`.
    SidebarColumn(Node& frame, const SidebarSlots& slots, Hooks hooks);

    Node& spot() const { return spot_; }
    const SidebarGeometry& geometry() const { return geometry_; }
    /// Places the slots. The list then stands at its top, unless it keeps its place.
    void layOut(SidebarGeometry geometry, bool keepsPlace);
    void updateRed();
    /// While locked, arrows and icons take no touches.
    void setLocked(bool isLocked);

    int getTopIndex() const { return geometry_.getTopIndex(spot_.y()); }
    int getBottomIndex() const { return geometry_.getBottomIndex(spot_.y()); }
    bool isInView(int slot) const { return slot >= getTopIndex() && slot <= getBottomIndex(); }

    /// Always calls back: with true when no scroll was possible.
    void slideToIndex(int slot, const Once<bool>& done = {}, bool is_immediately = false);
    /// Brings the topmost of the slots into view, unless all of them are.
    void slideToTopIcon(const std::vector<int>& slots, const Once<>& done, bool is_immediately);
    bool isMoving() const { return isMoving_; }
    /// Calls back when the running scroll has ended; without one, at once.
    void afterScroll(Once<> done);

    /// What a reward for this slot flies to: the slot, or the arrow on the side where it is hidden, even
    /// partly.
    const Node* getFlyTarget(int slot) const;
    /// The same, but a slot that is partly in view is its own target.
    const Node* getFlyTarget2(int slot) const;

    /// The badge swells now and then, until stopPulse().
    static void pulse(Node& badge, float rest, float peak);
    static void stopPulse(Node& badge, float rest);

private:
    struct Arrow {
        Button& button;
        std::string animation; // while a hidden icon has a red point
        bool is_activate = true;

        void setActivate(bool isActive);
        void updateRed(bool isFlagged);
    };

    void slideToPos(float y, Once<> done = {}, bool ignore_event = false);
    void slideByIcon(bool isDown);
    void slideRightToPos(float y);
    void arrive();
    /// The badge of a hidden icon would reach into the window, where the list stands or ends at `y`.
    void hideBelowWindow(float y);
    void hideCutSlots(bool isResting);
    void activateArrows();
    void dragTo(float y);
    void listenToDrags();
    const Node* targetBetween(int slot, float upperEdge, float lowerEdge, const char* part) const;

    Node &frame_, &spot_, &slide_btn;
    const SidebarSlots& slots_;
    Hooks hooks_;
    Arrow top_, bottom_;
    SidebarGeometry geometry_;
    bool isMoving_ = false, isLocked_ = false;
    bool isSliding = false; // the running scroll is slideToIndex()'s
    std::vector<Once<>> arrivals_;
    float panelOriginalPosY = 0;
    bool moved_ = false;
};
