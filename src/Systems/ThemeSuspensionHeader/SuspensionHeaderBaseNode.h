#pragma once

#include "engine/scene/Node.h"

/// Base of what a feature shows above the reels. Its origin is the middle of the game header's lower edge.
/// The theme keeps kHeight points below that free, and the holder shrinks both alike on short screens.
class SuspensionHeaderBaseNode : public Node {
public:
    static constexpr float kHeight = 120;

    virtual void setTouchEnabled(bool /*state*/) {}
    /// The theme hides the header for one of its features, and shows it again.
    virtual void onHeaderHide() {}
    virtual void onHeaderShow() {}
    /// True while it plays something that a requested refresh must wait for.
    virtual bool isBusy() const { return false; }
};
