#pragma once

#include "engine/scene/Node.h"

class Button;
class SidebarTipsNode;

/// The part of the sidebar's view that holds the tips panel and the button which brings it back.
class SidebarTipsHost {
public:
    /// `view` is the sidebar, whose column slides.
    SidebarTipsHost(Node& view, Node& icons_node);

    /// Hands the queue to the panel when it is its turn on the screen, in the next frame at the earliest.
    void refreshTips(bool is_delete);
    void setTipsVisible(bool isVisible) { tips_node.setVisible(isVisible); }
    /// Lays the panel where a theme has its node `notice_place`, so that it covers nothing that is read
    /// there. Elsewhere it lies beside the column, and keeps its size where that shrinks.
    void place();
    /// Null before the first tip.
    SidebarTipsNode* panel() const;

private:
    void makeWay();
    void refreshNow();
    void setTipsBtnState(bool isVisible);

    Node &view_, &tips_node;
    Button& tips_btn;
    bool hasRemoval_ = false; // since the last refresh
    bool isRefreshDue_ = false;
};
