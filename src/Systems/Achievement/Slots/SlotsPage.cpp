/*
 * Shows the slot themes as a grid, and one theme at a time as a panel in place of it. The stored
 * settings decide what SlotsThemeList builds; each change of them ends in refreshView, which
 * replaces themes_ and the cells together. Cells and panels refer to themes by their place in
 * themes_, so a place is good only until the next rebuild, while ids last longer. shownThemeId_
 * remembers the open theme for the search of the next reward.
 */
#include "src/Systems/Achievement/Slots/SlotsPage.h"

#include "engine/widgets/ListView.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Slots/SingleThemeNode.h"
#include "src/Systems/Achievement/Slots/ThemeIconNode.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"

SlotsPage::SlotsPage()
    : grid_(add(CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/slots_page"))
                .need("root")),
      list_(grid_.need<ListView>("node_view"))
{
    bindSetting("header_node.btn_left", SlotsThemeList::kLobbyOrder, 0);
    bindSetting("header_node.btn_right", SlotsThemeList::kLobbyOrder, 1);
    bindSetting("footer_node.btn_left", SlotsThemeList::kHideCompleted, {});
    bindSetting("footer_node.btn_right", SlotsThemeList::kHideLocked, {});
    list_.setBuildRate(4, 12);
    // A VIP boost opens the early-access themes.
    EventCenter::registerObjectEvent(
        EVENTNAMES::STORE::COLLECT_STORE, [this](const Value&) { refreshView(); }, *this);
    // Comes after the buttons are bound, and makes the first list from the stored settings.
    refreshView();
}

/// The button gives the setting that value, or without one switches it over.
void SlotsPage::bindSetting(const char* button, const char* setting, std::optional<int> value)
{
    grid_.need<Button>(button).onClick([this, setting, value] {
        auto stored = libMM::getIntegerForKey(setting);
        // Tapping the order that is already set rebuilds nothing. An empty value does not equal
        // the stored number, so a switch always goes on.
        if (value == stored) return;
        // A switch turns 1 into 0 and anything else into 1, which agrees with showSettings, where
        // 1 alone counts as on.
        libMM::setIntegerForKey(setting, value.value_or(stored != 1));
        refreshView();
    });
}

void SlotsPage::showSettings()
{
    auto isOn = [](const char* setting) { return libMM::getIntegerForKey(setting) == 1; };
    grid_.need("header_node.left_node").setVisible(!isOn(SlotsThemeList::kLobbyOrder));
    grid_.need("header_node.right_node").setVisible(isOn(SlotsThemeList::kLobbyOrder));
    grid_.need("footer_node.hide_left").setVisible(isOn(SlotsThemeList::kHideCompleted));
    grid_.need("footer_node.hide_right").setVisible(isOn(SlotsThemeList::kHideLocked));
}

/// Fewer than four themes share the width, and are drawn larger.
void SlotsPage::refreshView()
{
    constexpr int kMostColumns = 4;
    constexpr float kLargest = 1.1f;
    // An open panel stays, even if the new list no longer has its theme.
    if (singleThemeNode_) singleThemeNode_->refresh();
    showSettings();
    list_.setRowCount(0); // its cells are made from the old list
    themes_ = SlotsThemeList::build();
    auto count = static_cast<int>(themes_.size());
    // At least one column, so an empty list does not divide by zero below. Two themes give two
    // columns, and nine give four.
    int columns = std::clamp(count, 1, kMostColumns);
    float scale =
        std::min(kLargest, list_.width() / (ThemeIconNode::kSize.width * static_cast<float>(columns)));
    float height = ThemeIconNode::kSize.height * scale;
    list_.setColumns(columns);
    // Up to four themes make a single row, which is centred with half of the free height above it.
    // More start at the top.
    list_.setSpacing(count > kMostColumns ? 0 : std::max(0.0f, (list_.height() - height) / 2), 0, 0);
    list_.setRows(count, height, [this, scale](int row, auto) {
        // Rows count from 1 and themes_ from 0, so row 1 shows place 0. The theme is read when the
        // cell is made, not when the list is set up.
        auto place = static_cast<size_t>(row) - 1;
        auto icon =
            std::make_shared<ThemeIconNode>(themes_[place], [this, place] { openSingleThemeNode(place); });
        icon->setScale(scale);
        return icon;
    });
    grid_.need("empty").setVisible(themes_.empty());
    Node& slider = grid_.need("slider_bg");
    // Asked after the rows are set, since they decide whether there is anything to scroll.
    slider.setVisible(list_.range() > 0);
    slider.component<CreatorScrollBar>()->setScrollView(list_, true);
}

void SlotsPage::autoTriggerSlotsThemeClick(int theme_id)
{
    auto theme = std::ranges::find(themes_, theme_id, &ListedTheme::theme_id);
    // A theme that the current settings leave out of the list is ignored. A locked one gets its
    // explanation instead of a panel.
    if (theme == themes_.end()) return;
    if (!theme->isOpen()) return ThemeIconNode::explainLock(*theme);
    openSingleThemeNode(static_cast<size_t>(theme - themes_.begin()));
}

void SlotsPage::openSingleThemeNode(size_t place)
{
    // Stepping to a neighbour comes through here as well, so the old panel must go before the new
    // one is added.
    closeSingleThemeNode();
    // The grid is hidden next, but will show this theme when the panel is closed.
    list_.scrollToRow(static_cast<int>(place) + 1);
    grid_.setVisible(false);
    shownThemeId_ = themes_[place].theme_id;
    SingleThemeNode::Ways ways{[this] { closeSingleThemeNode(); }, stepFrom(place, -1), stepFrom(place, 1)};
    singleThemeNode_ = add(std::make_shared<SingleThemeNode>(themes_[place], ways));
}

void SlotsPage::closeSingleThemeNode()
{
    shownThemeId_ = 0;
    grid_.setVisible(true);
    // The member is null before the node is removed, so nothing reaches the old panel through it.
    // Without a panel this does nothing.
    if (auto panel = std::exchange(singleThemeNode_, nullptr)) panel->removeFromParent();
}

std::function<void()> SlotsPage::stepFrom(size_t place, int direction)
{
    // Passes over locked themes and does not wrap round. With places 1 and 2 locked, a step
    // forward from 0 leads to 3, and a step back from 0 gives no function, which hides that
    // button.
    for (auto next = static_cast<int>(place) + direction; next >= 0 && next < std::ssize(themes_);
         next += direction)
        if (const ListedTheme& theme = themes_[static_cast<size_t>(next)]; theme.isOpen())
            return [this, theme] {
                // The list may have been rebuilt since the panel opened.
                auto now = std::ranges::find(themes_, theme);
                // The theme was captured by value and is looked up again as a whole entry. If it
                // is gone, the tap does nothing.
                if (now != themes_.end()) openSingleThemeNode(static_cast<size_t>(now - themes_.begin()));
            };
    return {};
}

bool SlotsPage::themeHasClaimableReward(int theme_id) const
{
    // The list is checked first, so the state is read just for listed themes. A reward in a theme
    // that is filtered out does not count.
    return std::ranges::count(themes_, theme_id, &ListedTheme::theme_id) > 0 &&
           AchievementController::getInstance().getThemeState(theme_id)->NeedCollect > 0;
}

int SlotsPage::findFirstRedThemeId() const
{
    // Goes in the order shown, so the answer depends on the chosen sorting.
    for (const ListedTheme& theme : themes_)
        if (themeHasClaimableReward(theme.theme_id)) return theme.theme_id;
    return 0;
}

int SlotsPage::findNextRedThemeId() const
{
    auto shown = std::ranges::find(themes_, shownThemeId_, &ListedTheme::theme_id);
    // After the panel is closed the id is 0; an id that is not in the list ends the search with 0.
    if (shown == themes_.end()) return 0;
    // Starts behind the shown theme and wraps round, stopping before it. With five themes and
    // place 3 shown, the places tried are 4, 0, 1 and 2.
    for (size_t step = 1; step < themes_.size(); ++step) {
        int theme_id =
            themes_[(static_cast<size_t>(shown - themes_.begin()) + step) % themes_.size()].theme_id;
        if (theme_id != shownThemeId_ && themeHasClaimableReward(theme_id)) return theme_id;
    }
    return 0;
}
