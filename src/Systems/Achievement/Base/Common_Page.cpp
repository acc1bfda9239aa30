/*
 * Fills a scrolling page with achievement rows and keeps them in step with the controller's
 * states. updateView() takes a filtered and sorted snapshot into items_, and the list then asks
 * makeRow() for rows out of it, so items_ must be filled before the row count is set. Scrolling
 * the list or showing the page leads to checkVisibleAchievements(), which marks the rows in sight
 * as viewed. A refresh waits while a row is collecting.
 */
#include "src/Systems/Achievement/Base/Common_Page.h"

#include "src/Ports/Services.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr int kPostponedUpdate = 1; // an action's tag
constexpr float kPageRowLength = 190;

ListView& buildAchievementPage(Node& page)
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/common_page", page);
    return page.need<ListView>("root.node_view");
}

// Hidden 22 and 48 are listed once they are reached; hidden 61 and events 44 to 46 while
// blitzChallengeCtl.isOpen is true. The rest are listed without a condition.
bool isListedOnPage(const AchievementState& item)
{
    auto [category, index] = item.ach_key.id;
    bool isHidden = category == AchievementCategory::Hidden;
    if (isHidden && (index == 22 || index == 48)) return item.isReached();
    bool isOfBlitz =
        isHidden ? index == 61 : category == AchievementCategory::Events && index >= 44 && index <= 46;
    return !isOfBlitz || Services::isTrue("blitzChallengeCtl.isOpen");
}

// Pairs compare by their first part, then by index. A collectable item with index 9 gives {0, 9}
// and so comes before an item whose state is a higher number, whatever its index.
std::pair<int, int> placeOnPage(const AchievementState& item)
{
    return {item.state == AchievementStage::Collectable ? 0 : static_cast<int>(item.state),
            item.ach_key.id.index};
}

} // namespace

Common_Page::Common_Page(AchievementCategory type, float viewHeight)
    : type_(type), list_(buildAchievementPage(*this))
{
    setName("page_" + nameOf(type));
    AchievementController::ensureAchievementIconOnReference({type});
    list_.setRows(0, kPageRowLength, std::bind_front(&Common_Page::makeRow, this));
    list_.setSpacing(12, 0, 5);
    list_.onMoved([this] { checkVisibleAchievements(); });
    need("root.slider_bg").component<CreatorScrollBar>()->setScrollView(list_);
    setViewHeight(viewHeight);
    updateView();
}

void Common_Page::setViewHeight(float height)
{
    list_.setSize({list_.width(), height});
    Node& slider = need("root.slider_bg");
    slider.setSize({slider.width(), height - 40});
    slider.component<CreatorScrollBar>()->refreshPercent();
}

std::vector<AchievementState> Common_Page::refreshView() const
{
    auto items = AchievementController::getInstance().getSinglepageData(type_);
    std::erase_if(items, std::not_fn(isListedOnPage));
    std::ranges::sort(items, {}, placeOnPage);
    return items;
}

void Common_Page::updateView(std::optional<int> first_show_index)
{
    // Dropping the earlier postponed request leaves the latest first_show_index as the one that
    // counts. While a row collects, the call repeats itself every 0.1 seconds.
    stop(kPostponedUpdate);
    if (isCollecting())
        return run(sequence(delay(0.1), call([this, first_show_index] { updateView(first_show_index); })),
                   kPostponedUpdate);

    items_ = refreshView();
    // Stable, so both parts keep the sorted order. Without a first_show_index the comparison is
    // false for each item and nothing moves.
    std::ranges::stable_partition(
        items_, [&](const AchievementState& item) { return item.ach_key.id.index == first_show_index; });
    list_.jumpTo(0);
    list_.setRowCount(static_cast<int>(items_.size()));
    onEnable();
}

/// A row that keeps its place is only refreshed, so that a tap on it that is under way still counts.
std::shared_ptr<Node> Common_Page::makeRow(int row, const std::shared_ptr<Node>& before) const
{
    // Rows count from 1, items_ from 0.
    const AchievementKey& key = items_[static_cast<size_t>(row) - 1].ach_key;
    auto kept = std::static_pointer_cast<AchievementItemNode>(before);
    if (!kept || !kept->parent() || kept->key() != key)
        return std::make_shared<AchievementItemNode>(*AchievementController::getInstance().getState(key));
    kept->updateData(false);
    return kept;
}

void Common_Page::onEnable()
{
    run(sequence(delay(0.3), call([this] { checkVisibleAchievements(); })));
}

AchievementItemNode* Common_Page::rowAt(int row) const
{
    return static_cast<AchievementItemNode*>(list_.cellAt(row));
}

bool Common_Page::isCollecting() const
{
    for (int i = 1; i <= list_.rowCount(); ++i)
        if (auto* row = rowAt(i); row && row->isCollecting()) return true;
    return false;
}

void Common_Page::checkVisibleAchievements()
{
    // A row counts as seen once its centre is above this height in world points; rows that are not
    // built are passed over.
    constexpr float kLowestSeen = 100;
    if (!isRunning() || !isShown()) return;
    for (int i = 1; i <= list_.rowCount(); ++i)
        if (auto* row = rowAt(i); row && row->worldCenter().y > kLowestSeen) row->markAsViewed();
}
