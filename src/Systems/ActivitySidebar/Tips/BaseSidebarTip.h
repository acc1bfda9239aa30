#pragma once

#include "engine/scene/Node.h"

/// Base of the bubbles on the pages of the tips panel. The panel draws the frame; a bubble is centred on its
/// origin and stays within kSize, whose upper right corner is the close button's. SidebarTip is the plainest
/// example.
class BaseSidebarTip : public Node {
public:
    static constexpr Size kSize{440, 136};

    /// For a tip that cannot be closed: called instead of leaving its page. It collects, and its owner then
    /// removes the tip. SIDEBAR::TIPS_COLLECT holds the panel still meanwhile.
    std::function<void()> collect_func;
};
