#pragma once

#include "engine/scene/Node.h"

class Button;
class SidebarTipsNode;

/// The part of the sidebar's view that holds the tips panel and the button which brings it back.
class SidebarTipsHost {
public:
    explicit SidebarTipsHost(Node& icons_node);

    /// Hands the queue to the panel in the next frame in which no dialog is open or waiting.
    void refreshTips(bool is_delete);
    void setTipsVisible(bool isVisible) { tips_node.setVisible(isVisible); }
    /// The panel keeps its size where the sidebar shrinks, so that it can be read.
    void setSidebarScale(float scale) { tips_node.setScale(1 / scale); }
    /// Null before the first tip.
    SidebarTipsNode* panel() const;

private:
    void refreshNow();
    void setTipsBtnState(bool isVisible);

    Node& tips_node;
    Button& tips_btn;
    bool hasRemoval_ = false; // since the last refresh
};
