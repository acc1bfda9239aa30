#pragma once

#include "engine/widgets/Button.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

/// A group of buttons of which one is chosen: the chosen one shows its child `selected`, the others their
/// child `unselected`.
class CreatorToggleBtn : public MRControllerBase {
public:
    struct Options {
        std::vector<Button*> toggles; // empty: the buttons among the node's children, in their order
        int first = 1;
        bool letsTouchesThrough = false;
        std::function<void(int index)> chosen;
    };

    void reload(Options options);
    using MRControllerBase::reload;

    /// Chooses the toggle (counted from 1) and tells the owner. False, and nothing changes, when there is
    /// none.
    bool switchToPage(int index);
    /// As a tap on the toggle; with `silently` it is only marked.
    void toggleBtnClicked(int index, bool silently = false);
    void setEnable(bool enabled);
    int chosen() const { return chosen_; }

private:
    std::vector<Handle<Button>> toggles_;
    std::function<void(int)> tell_;
    int chosen_ = 0;
};
