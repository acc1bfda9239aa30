#pragma once

#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderBaseNode.h"

/// The holder below a theme's header. It shows one feature's node at a time, and hides when the theme says
/// so.
class SuspensionNode : public Node {
public:
    SuspensionNode();
    static float fittingScale();

    /// Replaces the node that is shown, wherever a dialog has moved it. Null leaves the holder empty.
    void replace(std::shared_ptr<SuspensionHeaderBaseNode> next, bool withSpineLight);
    SuspensionHeaderBaseNode* node() const { return node_.get(); }

private:
    void onEnter() override { fit(); }
    void fit();
    void setHidden(bool& reason, bool isHidden);
    bool isHidden() const { return isHeaderHidden_ || isSwitchedOff_; }

    Handle<SuspensionHeaderBaseNode> node_;
    bool isHeaderHidden_ = false, isSwitchedOff_ = false;
};
