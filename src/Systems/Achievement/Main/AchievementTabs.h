#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementKeys.h"

#include <map>

class Common_Page;
class SlotsPage;

/// The main screen's tab bar and its pages. A page is built when it is first chosen, and then kept.
class AchievementTabs {
public:
    explicit AchievementTabs(Node& screen);

    /// Shows the achievement of the key; without one, the first tab that has something to collect.
    void showStartTab(std::optional<OpenKey> key);
    void onClickPage(AchievementCategory tab);
    void updateAllRedPoint();
    /// Lists all pages anew, and updates the red counts.
    void refresh();
    /// Null while it is not built.
    Node* firstCareerRow() const;

private:
    void changePage(AchievementCategory tab);
    void buildPage(AchievementCategory tab);
    void markTab(AchievementCategory tab);
    Node& itemOf(AchievementCategory tab) const;
    /// Null while the page is not built.
    Common_Page* listOf(AchievementCategory tab) const;
    /// Null unless it is the current page.
    SlotsPage* slots() const;

    Node& footer_node;
    Node& page_node;
    Node& planet_;
    std::map<AchievementCategory, Node*> achieveList;
    std::optional<AchievementCategory> curIndex;
    bool slotsReenterPreferFirstRed = false;
};
