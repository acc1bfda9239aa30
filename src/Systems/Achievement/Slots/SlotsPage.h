#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Slots/SlotsThemeList.h"

class ListView;
class SingleThemeNode;

/// The Slots tab of the achievements' main screen: a grid of the slot themes, or in its place the tasks of
/// one of them.
class SlotsPage : public Node {
public:
    SlotsPage();

    /// Lists the themes anew, from the top. An open panel stays, and is brought up to date.
    void refreshView();
    /// Opens the panel of a listed theme, as a tap on its icon does.
    void autoTriggerSlotsThemeClick(int theme_id);
    /// The theme whose panel is open; 0 while the grid shows.
    int shownThemeId() const { return shownThemeId_; }

    // Themes that a filter hides are never found.
    bool themeHasClaimableReward(int theme_id) const;
    /// 0 when no theme has anything to collect.
    int findFirstRedThemeId() const;
    /// The next such theme after the one that is shown, going round; 0 when there is no other.
    int findNextRedThemeId() const;

private:
    void bindSetting(const char* button, const char* setting, std::optional<int> value);
    void showSettings();
    void openSingleThemeNode(size_t place);
    void closeSingleThemeNode();
    /// Opens the nearest open theme in that direction, -1 or 1. Empty when there is none.
    std::function<void()> stepFrom(size_t place, int direction);

    Node& grid_;
    ListView& list_;
    std::vector<ListedTheme> themes_;
    Handle<SingleThemeNode> singleThemeNode_;
    int shownThemeId_ = 0;
};
