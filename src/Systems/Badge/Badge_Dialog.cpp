/*
 * Builds the list of badge themes and keeps it current through events. The constructor loads the
 * layout, subscribes, fills the totals and the pick button, builds the list, and then asks for the
 * themes' loading resources, whose event reloads the list. makeRow puts up to three themes in a
 * row, in the order of the status. A tap ends in onThemeTapped, which closes the dialog, enters
 * the theme or shows what level it needs.
 */
#include "src/Systems/Badge/Badge_Dialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "engine/widgets/ListView.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

#include <algorithm>

namespace {

constexpr int kPerRow = 3;
constexpr Size kTable{616, 370};
constexpr float kRowHeight = 224;

// Runs in the constructor's initializer list, because `root_` is a reference and its node exists
// only after the layout has been created.
Node& buildOverview(Node& owner)
{
    CreatorUITools::getInstance().createUi("badge/ui/badge", owner);
    return owner.need("root");
}

/// A plain dialog around the overview.
class BadgeMainDialog : public CreatorNode {
public:
    BadgeMainDialog() : CreatorNode("badge/ui/badge_main")
    {
        // The content gets the dialog itself, so that it can close it when the theme already being
        // played is tapped.
        root().need("content").add(std::make_shared<Badge_Dialog>(*this));
        onClick("root.btn_close", [this] { hide(); });
    }
};

const Popup<BadgeMainDialog> badgeMainPopup("badge_main", {"badge", "game_boards"});

} // namespace

Badge_Dialog::Badge_Dialog(CreatorNode& parentDialog)
    : parentDialog_(parentDialog), root_(buildOverview(*this))
{
    setName("badge");
    auto on = [this](std::initializer_list<const char*> events, const std::function<void()>& handler) {
        for (const char* event : events)
            EventCenter::registerObjectEvent(
                event, [handler](const Value&) { handler(); }, *this);
    };
    on({EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME, EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME,
        EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS},
       [this] { refreshPickNode(); });
    on({EVENTNAMES::BADGE::DOWNLOAD_THEME_LOADING}, [this] { table_->reload(); });
    on({EVENTNAMES::THEME::CLICK_SAME_THEME}, [this] { parentDialog_.hide(); });

    // The array counts tiers from 0 and the layout from 1, so counts[0] goes to item1.
    auto counts = badges_.getTotalCompleteCount();
    for (size_t tier = 0; tier < counts.size(); ++tier)
        root_.need<Label>(format("main_node.total_node.item%zu.label_count", tier + 1))
            .setText(std::to_string(counts[tier]));
    root_.need<Button>("btn_info").onClick([this] { badges_.showBadgeInfoDialog(); });
    root_.need<Button>("main_node.pick_node.btn_play").onClick([this] { badges_.showBadgePickDialog(true); });
    refreshPickNode();
    buildThemes();
    // This comes after buildThemes because the handler of the download event uses `table_`, which
    // is null until then.
    badges_.downloadThemeLoadingRes();
}

void Badge_Dialog::refreshPickNode()
{
    Node& node = root_.need("main_node.pick_node");
    int left = badges_.getPickLeft();
    // An uncollected prize keeps the button usable even at "PICKS LEFT: 0", since the pick game
    // leads to its payment.
    bool canPlay = left > 0 || badges_.hasPickPrize();
    auto& button = node.need<Button>("btn_play");
    button.need<Label>("label_left").setText(format("PICKS LEFT: %d", left));
    button.setEnabled(canPlay);
    button.setGrey(!canPlay);
    node.need("img_play").setVisible(canPlay);
    node.need("img_get").setVisible(!canPlay);
}

void Badge_Dialog::buildThemes()
{
    table_ = &root_.need("main_node.theme_node.tableview").add(std::make_shared<ListView>());
    table_->setAnchor(0, 0);
    table_->setSize(kTable);
    table_->setElastic(false);
    auto count = static_cast<int>(badges_.getAllBriefStatus().size());
    // The division rounds up: 7 themes give (7 + 2) / 3 = 3 rows. Up to three themes make a single
    // row, which gets the table's whole height of 370 instead of 224.
    table_->setRows((count + kPerRow - 1) / kPerRow, count > kPerRow ? kRowHeight : kTable.height,
                    std::bind_front(&Badge_Dialog::makeRow, this));
}

std::shared_ptr<Node> Badge_Dialog::makeRow(int row, std::shared_ptr<Node> reuse)
{
    // A row handed back by the list is filled anew, so everything that differs between rows must
    // be set on each pass.
    if (!reuse) reuse = CreatorUITools::getInstance().createUi("badge/ui/badge_theme_item_list");
    const auto& themes = badges_.getAllBriefStatus();
    auto first = static_cast<size_t>(kPerRow * (row - 1));
    // Rows count from 1. With 7 themes row 3 starts at index 6 and has one item. The inner min
    // keeps the unsigned subtraction from wrapping if `first` lies past the end.
    size_t count = std::min<size_t>(kPerRow, themes.size() - std::min(first, themes.size()));
    for (size_t i = 0; i < kPerRow; ++i) {
        Node& item = reuse->need(format("root.item%zu", i + 1));
        item.setVisible(i < count);
        if (i < count) fillItem(item, themes[first + i]);
    }
    if (themes.size() > kPerRow) return reuse;
    // A single row stands in the middle, and a single theme fills the table.
    constexpr float kPitch = 205;
    // A single theme is enlarged by 370 / 224, about 1.65.
    float scale = count == 1 ? kTable.height / kRowHeight : 1;
    Node& only = reuse->need("root");
    // Each missing item moves the row right by half a pitch: two themes shift it by 102.5, and one
    // by 205 times the scale, about 339.
    only.setPosition(static_cast<float>(kPerRow - count) * kPitch / 2 * scale, 0);
    only.setScale(scale);
    return reuse;
}

void Badge_Dialog::fillItem(Node& item, const BadgeStatus::Brief& theme)
{
    constexpr float kTapRange = 10;
    Value record = LobbyThemeControl::getInstance().getThemeData(theme.tid);
    item.need<Sprite>("theme_node.icon").setPicture(LobbyThemeControl::iconOf(theme.tid));
    item.need("theme_node.img_lock").setVisible(!LobbyThemeControl::isUnlocked(record));
    Node& tip = item.need("lock_tip");
    // Scale 0 means hidden, and onThemeTapped reads it that way. Setting it here also hides a tip
    // left over in a reused row.
    tip.setScale(0);
    tip.need<Label>("label_level").setText(format("LEVEL %.0f", record["unlock_level"].number()));
    item.need<Gauge>("progress").setPercentage(100.0 * theme.count() / BadgeConfig::kTasks);
    item.need<Label>("label_progress").setText(format("%d/%d", theme.count(), BadgeConfig::kTasks));
    auto& button = item.need<Button>("btn_play");
    button.setPressedNode(item.need("theme_node"));
    // Touches also reach the list beneath, so that a drag starting on an item can still scroll it.
    button.setSwallows(false);
    button.setClickRange(kTapRange);
    // The id is copied because `theme` refers to an entry of the status list, which can be
    // replaced before the tap.
    button.onClick([this, &tip, id = theme.tid] { onThemeTapped(id, tip); });
}

/// Opens the theme. A locked one says for some seconds which level it needs; another tap hides that.
void Badge_Dialog::onThemeTapped(int theme, Node& tip)
{
    if (theme == BadgeThemes::getCurrentThemeId()) {
        // The dialog closes through its own handler for this event, set in the constructor.
        EventCenter::pushEvent(EVENTNAMES::THEME::CLICK_SAME_THEME);
        return;
    }
    auto& themes = LobbyThemeControl::getInstance();
    if (LobbyThemeControl::isUnlocked(themes.getThemeData(theme))) return themes.enterTheme(theme, "badge");
    auto leave = sequence(scaleTo(0.1, 1.1f), scaleTo(0.1, 0));
    // Read before any animation is changed. A tip that is still growing or shrinking counts as
    // shown, so a tap sends it away.
    bool isShown = tip.scale().x > 0;
    // Only one tip is open at a time. The handle is tested first, as the earlier tip may no longer
    // exist.
    if (shownTip_ && shownTip_.get() != &tip) {
        shownTip_->stopAll();
        shownTip_->setScale(0);
    }
    shownTip_ = tip;
    // Cancels the earlier sequence; otherwise its delayed exit could hide a tip that was opened
    // again meanwhile.
    tip.stopAll();
    tip.run(isShown ? leave
                    : sequence(scaleTo(0.1, 1.1f), scaleTo(0.1, 0.95f), scaleTo(0.1, 1), delay(3), leave));
}
