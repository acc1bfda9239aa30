/*
 * Marks one button of a group as chosen and reports the choice. reload() sets up the buttons; taps
 * and switchToPage() both go through toggleBtnClicked(), which marks first and then tells the
 * owner. Indices count from 1, and a button that is gone keeps its number.
 */
#include "src/UI/CreatorUI/CreatorToggleBtn.h"

#include "src/Common/ClassRegistry.h"

static const auto creatorToggleBtnEntry =
    ClassRegistry::entryOf<CreatorToggleBtn>("UI/CreatorUI/CreatorToggleBtn");

void CreatorToggleBtn::reload(Options options)
{
    toggles_.clear();
    if (options.toggles.empty())
        for (const auto& child : node().children())
            if (auto* button = dynamic_cast<Button*>(child.get())) options.toggles.push_back(button);
    Handle<CreatorToggleBtn> self(*this);
    for (Button* toggle : options.toggles) {
        toggles_.push_back(Handle<Button>(*toggle));
        toggle->setSwallows(!options.letsTouchesThrough);
        // The size is read after the button was added, so the first one gets 1.
        toggle->onClick([self, index = static_cast<int>(toggles_.size())] {
            if (self) self->toggleBtnClicked(index);
        });
    }
    tell_ = std::move(options.chosen);
    chosen_ = 0;
    // Silent, so the owner is not called while the group is being set up.
    toggleBtnClicked(options.first, true);
}

bool CreatorToggleBtn::switchToPage(int index)
{
    if (index < 1 || index > static_cast<int>(toggles_.size())) return false;
    toggleBtnClicked(index);
    return true;
}

void CreatorToggleBtn::toggleBtnClicked(int index, bool silently)
{
    // The index is not checked here: 0 leaves every toggle unmarked.
    chosen_ = index;
    for (size_t i = 0; i < toggles_.size(); ++i) {
        if (!toggles_[i]) continue;
        bool isChosen = static_cast<int>(i) + 1 == index;
        if (Node* mark = toggles_[i]->find("selected")) mark->setVisible(isChosen);
        if (Node* mark = toggles_[i]->find("unselected")) mark->setVisible(!isChosen);
    }
    // Calls a copy, because the callback may run reload(), which replaces `tell_`.
    auto tell = tell_;
    if (!silently && tell) tell(index);
}

void CreatorToggleBtn::setEnable(bool enabled)
{
    for (auto& toggle : toggles_)
        if (toggle) toggle->setEnabled(enabled);
}
