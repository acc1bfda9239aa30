/*
 * Fills the season task in the album's header from the season's data: description, prize, two
 * progress bars, a timed extra bonus on the coins, and a tournament badge. The constructor builds
 * the layout, shows everything without animation, binds the bubbles and sets up the badge. Later
 * updates run the same display code with animated bars, but leave the badge as it is. Whether the
 * extra bonus runs is worked out anew from its rate and end time at each call, so tag, prize and
 * bubble follow one rule.
 */
#include "src/Systems/Collection/Header/AlbumTaskPanel.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Services.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/Systems/Collection/CollectionTips.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kExtraTip = "collection/ui/tip_extra_add";

double extraRate()
{
    // A task without a rate counts as 1, which means no bonus.
    return CollectionSeason::getSeasonTask()["extra_rate"].number(1);
}

double extraSecondsLeft()
{
    // Cut off at zero, so an ended bonus does not give a negative time. The countdowns take this
    // function itself as their source.
    return std::max(0.0, ServerClock::getTsLeftTimeNew(CollectionSeason::getSeasonTask()["end_ts"]));
}

bool isExtraActive()
{
    return extraRate() > 1 && extraSecondsLeft() > 0;
}

/// "50%" for 1.5.
std::string bonusPercentOf(double multiplier)
{
    // Fourteen digits round off the binary error: for 1.1 the product is about 10.000000000000009,
    // which prints as 10%.
    return format("%.14g%%", (multiplier - 1) * 100);
}

/// The avatar frame that comes with the coins, or 0. One that the player owns leaves the stored prize.
int64_t offeredFrame()
{
    Value prize = CollectionSeason::getSeasonTask()["prize"];
    if (prize["frame"] && ProfileControl::getInstance().checkIsHaveFrame(prize["frame"].integer()))
        prize.set("frame", {});
    return prize["frame"].integer();
}

} // namespace

AlbumTaskPanel::AlbumTaskPanel(Node& tipNode) : tipNode_(tipNode)
{
    setName("task");
    AlbumSkin::buildLayout("node_task", *this);
    for (const char* name : {"node_normal_task", "node_golden_task"}) {
        Node& spark = need(name).need("spine");
        // The spark is looked up under the task node before it moves into the bar's clip; showBar
        // later searches for it below the bar.
        need(name).need<SpriteBar>("sprt_progress").changeIntoClip(spark, {-5, 0});
        spark.setVisible(false);
    }
    showTask(false);
    bindTips();
    initRankNode();
}

void AlbumTaskPanel::showTask(bool isAnimated)
{
    showExtraBonus();
    showDescription();
    showPrize();
    showBar(need("node_normal_task"), "normal", isAnimated);
    // The node is called golden, but the keys in the season's data begin with gold.
    showBar(need("node_golden_task"), "gold", isAnimated);
}

void AlbumTaskPanel::showExtraBonus()
{
    Node& tag = need("node_extra_add");
    tag.setVisible(isExtraActive());
    if (!tag.isVisible()) return;
    tag.need<Label>("label").setText("+" + bonusPercentOf(extraRate()));
    // When the time has run out, the prize is shown again, because its coins still include the
    // multiplier.
    CountDownLabel::start(tag.need<Label>("time"), extraSecondsLeft, [this, &tag] {
        tag.setVisible(false);
        showPrize();
    });
}

void AlbumTaskPanel::showDescription()
{
    bool isCompleted = CollectionSeason::isSeasonCompleted();
    // A painted text from the skin goes before the label, which appears only when the skin has no
    // such frame. Both are set each time, since completing the season changes the words.
    auto painted = AlbumSkin::frame("collection_task", isCompleted ? "desc2" : "desc1");
    if (painted) need<Sprite>("sprt_desc").setPicture(*painted);
    need("sprt_desc").setVisible(painted.has_value());
    auto& words = need<Label>("lbl_desc");
    words.setVisible(!painted);
    words.setText(isCompleted ? "You've won the rewards!" : "Collect enough new cards to win:");
}

void AlbumTaskPanel::showPrize()
{
    constexpr float kWidth = 335, kGap = 10;
    bool isCompleted = CollectionSeason::isSeasonCompleted();
    Node &prize = need("node_prize"), &coinsNode = prize.need("node_coins"), &head = prize.need("node_head");
    for (const char* name : {"sprt_bg", "sprt_completed"})
        prize.need(name).setPosition(0, isCompleted ? -22 : -1);
    prize.need("sprt_completed").setVisible(isCompleted);
    coinsNode.setVisible(!isCompleted);

    // With 2,000,000 coins and a running rate of 1.5, the header shows 3,000,000.
    double coins = CollectionSeason::getTaskCoins() * (isExtraActive() ? extraRate() : 1);
    int64_t frame = offeredFrame();
    // The frame is offered only beside coins that can still be won. The coins then move 55 aside
    // to make room for it.
    head.setVisible(!isCompleted && coins > 0 && frame > 0);
    coinsNode.setPosition(head.isVisible() ? -55 : 0, coinsNode.y());
    Node& coin = coinsNode.need("sprt_coin");
    auto& label = coinsNode.need<Label>("label_coins");
    label.setText(FONTS::formatCoinsByCount(coins, 18));
    // This has to come before the head is placed, since the head's position is taken from the
    // fitted widths.
    LabelTools::adaptForTwoElement(coin, label, kWidth, 1, kGap);
    if (!head.isVisible()) return;

    // The head stands at 163 when coin, gap and amount fill the whole 335, and moves in by half of
    // what they leave free. A coin of 60 and an amount of 175 make 245 with the gap, so the head
    // goes to 163 - 45 = 118.
    head.setPosition(163 - (kWidth - (coin.box().width + label.box().width + kGap)) / 2, head.y());
    Node& holder = head.need("node_frame");
    // Each refresh comes through here, so the former cell must go before the new one is added.
    holder.removeAllChildren();
    holder.add(std::make_shared<RewardCell>(Reward{RewardKind::Frame, 1, std::to_string(frame)},
                                            RewardCell::Style{.size = 84, .common_item_btn = true}));
}

void AlbumTaskPanel::showBar(Node& bar, const std::string& kind, bool isAnimated)
{
    constexpr double kShortest = 20; // percent
    Value task = CollectionSeason::getSeasonTask();
    double current = task[kind + "_current"].number(0), target = task[kind + "_target"].number(99);
    // A target of zero or less counts as reached, which also avoids the division by zero.
    double percent = target > 0 ? std::min(100.0, current / target * 100) : 100;
    // Progress above zero fills at least a fifth of the bar: 3 of 50 is 6 percent but is drawn as
    // 20. The label keeps the true numbers.
    if (percent > 0) percent = std::max(percent, kShortest);
    bar.setVisible(!CollectionSeason::isSeasonCompleted());
    bar.need<Label>("label_progress").setText(format("%.14g/%.14g", current, target));

    auto& fill = bar.need<SpriteBar>("sprt_progress");
    auto& spark = dynamic_cast<Skeleton&>(*fill.findDeep("spine"));
    // The comparison uses the drawn percentages, so a step from 3 to 5 of 50 plays nothing: both
    // are drawn as 20.
    bool isRising = isAnimated && percent > fill.getPercentage();
    spark.setVisible(isRising);
    // A fill left from an earlier update would go on moving the bar after the new value is set.
    fill.stopAll();
    if (!isRising) return fill.setPercentage(percent);
    spark.play("ani2", true);
    fill.progressTo(1, percent, [&spark] { spark.setVisible(false); });
}

// --- Bubbles ---

void AlbumTaskPanel::bindTips()
{
    for (const char* kind : {"normal", "golden"}) {
        Node& bar = need(format("node_%s_task", kind));
        for (const char* button : {"btn1", "btn2"})
            AlbumHeaderTools::bindTip(bar.need<Button>(button), format("collection/ui/tip_%s_task", kind),
                                      tipNode_, bar.need("tip_node"));
    }
    AlbumHeaderTools::bindTip(need<Button>("node_prize.node_coins.btn"), "collection/ui/tip_coins", tipNode_,
                              need("node_prize.tip_node"));
    // This bubble shows figures and a countdown, so it comes with a function that fills it.
    CollectionTips::setTipBtn(need<Button>("node_extra_add.btn"), kExtraTip, tipNode_, need("node_extra_add"),
                              [this](Node& tip) { fillExtraTip(tip); });
}

void AlbumTaskPanel::showExtraTip()
{
    // The bonus is checked first, so a call while none is running does not use up the single
    // showing.
    if (!isExtraActive() || std::exchange(showExtraTiped_, true)) return;
    CollectionTips::showTip(kExtraTip, tipNode_, [this](Node& tip) { fillExtraTip(tip); });
}

void AlbumTaskPanel::fillExtraTip(Node& tip) const
{
    // The bubble lies in another node than the tag it points to, so the tag's place is converted
    // to that node's coordinates.
    tip.setPosition(NodeTools::toNodePos(tipNode_, need("node_extra_add.tip_node"), {0, 12}));
    tip.need<Label>("root.label_extra").setText(bonusPercentOf(extraRate()));
    CountDownLabel::start(tip.need<Label>("root.label_time"), extraSecondsLeft);
    auto& coins = tip.need<Label>("root.label_coin");
    // Only the added share is named here: 1,000,000 for 2,000,000 coins at a rate of 1.5.
    coins.setText(FONTS::formatCoinsByCount((extraRate() - 1) * CollectionSeason::getTaskCoins(), 12));
    LabelTools::shrinkLabel(coins, 150, 1);
}

// --- The weekly tournament's bonus ---

void AlbumTaskPanel::initRankNode()
{
    constexpr int kFirstRankWithBonus = 7;
    Node& badge = need("node_rank");
    // Without the tournament the level stays empty, and the badge stays hidden.
    Value level = Services::isTrue("weeklyTournamentCtl.isAvailable")
                      ? Services::value("weeklyTournamentCtl.getCurrentLevel")
                      : Value();
    badge.setVisible(level.number() >= kFirstRankWithBonus);
    if (!badge.isVisible()) return;
    badge.need<Label>("label_rank").setText("+" + bonusPercentOf(CollectionSeason::getWtMulti()));
    std::string title = Services::value("weeklyTournamentCtl.getWeeklyRankTitleByLevel", level).text();
    // The title serves as a picture's path. When no such file exists, the layout's picture
    // remains.
    if (!title.empty() && Files::exists(title)) badge.need<Sprite>("sprt_rank").setPicture(title);
    AlbumHeaderTools::bindButton(badge.need<Button>("btn"), badge, Button::Feedback::Grey, [] {
        PopupController::getInstance().popupDialogDirectly("weekly_tournament_main",
                                                           {{"from", "collection"}, {"default_page", 2}});
    });
}
