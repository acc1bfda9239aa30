/*
 * Draws the private levels as a scrolling track of emblems joined by bars, with the details of one
 * level beside it. updateTrack() reads the player's level into cur_index, on which the scrolling,
 * the ticks and the flights depend, so it comes first. A tap puts another level's details on view.
 * updateLongProgress() plays a rise: it shows the old level, changes to the new one, lets the
 * rewards fly and then reports that they are paid.
 */
#include "src/Systems/Achievement/Main/LongProgressNode.h"

#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Main/AchievementMainDialog.h"
#include "src/Systems/Achievement/Main/LevelSpan.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

namespace {

const PrivateLevel& trackLevel(int number)
{
    return AchievementDefinitions::get().privateLevel(number);
}

Node& addTrackLayout(Node& parent, const char* layout, int z = 0)
{
    return parent.add(CreatorUITools::getInstance().createUi(MainScreenArt::file("ui/") + layout), z);
}

} // namespace

LongProgressNode::LongProgressNode()
    : root_(addTrackLayout(*this, "long_progress").need("root")), details_(root_.need("reward_node"))
{
    Node& backdrop = root_.need("bg_node.sprt_7");
    // The panel takes the touches that fall on it, so they don't reach what lies below.
    backdrop.setTouch(
        {.began = [&backdrop](const Touch& touch) { return backdrop.containsWorld(touch.position); }});
    initView();
    showCurrentLevel();
}

// --- The track ---

void LongProgressNode::initView()
{
    constexpr float kPitch = 140, kMargin = 75;
    int levels = AchievementDefinitions::get().privateLevelCount();
    auto& view = root_.need<ScrollView>("long_progress.view_node");
    // The width covers the gaps between the stops and a margin at both ends: 5 levels give 140 * 4
    // + 150 = 710, with stops from x 75 to 635.
    view.setContentSize({kPitch * static_cast<float>(levels - 1) + 2 * kMargin, view.height()});
    for (int number = 1; number <= levels; ++number) {
        Vec2 place{kMargin + kPitch * static_cast<float>(number - 1), view.height() / 2};
        Node& stop = addTrackLayout(view.content(), "single_level", 1);
        stop.setName(format("level_%d", number));
        stop.setPosition(place);
        stop.need<Label>("root.level").setText(MainScreenArt::numeralOf(trackLevel(number)));
        stop.need<Sprite>("root.private").setPicture(MainScreenArt::emblemOf(trackLevel(number)));
        stop.need("root.private").setScale(0.85f);
        stop.need<Button>("root.btn").onClick([this, number] { onClickLevelBtn(number); });
        // The list keeps the layout's inner root. The position belongs to its parent, which is why
        // scrollToCurrentLevel() asks for parent().
        level_list.push_back(&stop.need("root"));
        // The last level has no bar after it. Bar n joins levels n and n + 1, and lies below the
        // emblems because its order is 0 and theirs is 1.
        if (number == levels) break;
        Node& bar = addTrackLayout(view.content(), "level_bar");
        bar.setPosition(place + Vec2{kPitch / 2, 4});
        barList.push_back(&bar);
    }
}

void LongProgressNode::updateTrack()
{
    auto& achievements = AchievementController::getInstance();
    cur_index = trackLevel(achievements.getPrivateLevelData()).number;
    for (int number = 1; Node * stop : level_list) {
        bool isCurrent = number++ == cur_index;
        auto& bg = stop->need<Sprite>("bg");
        bg.setPicture(MainScreenArt::progressPicture(isCurrent ? "private_bg_2" : "private_bg_1"));
        bg.setScale(isCurrent ? 1.15f : 0.9f);
    }
    // Each bar measures the same total against its own two levels. One not yet reached still gets
    // 300 / 14, about 21 percent; half-way gives 50 and a finished one 100.
    for (int number = 1; Node * bar : barList)
        bar->need<ProgressBar>("root.bar")
            .setPercentage(LevelSpan::getRealProgress(achievements.getTotalExp(), number++).segmentPercent());
    select(0);
}

void LongProgressNode::scrollToCurrentLevel()
{
    auto& view = root_.need<ScrollView>("long_progress.view_node");
    float x = level_list[static_cast<size_t>(cur_index) - 1]->parent()->x();
    // The current level goes to the middle as far as the track allows. In a view 500 wide, level 1
    // at x 75 would need -175 and gets 0.
    view.jumpTo(std::clamp(x - view.width() / 2, 0.0f, view.range()));
}

void LongProgressNode::showCurrentLevel()
{
    updateTrack();
    scrollToCurrentLevel();
    updateCurPrivateBenefits(cur_index);
}

void LongProgressNode::onClickLevelBtn(int level)
{
    // After showCurrentLevel() nothing is selected, so a tap on the current level still counts and
    // marks it.
    if (level == selected_index) return;
    select(level);
    updateCurPrivateBenefits(level);
}

/// 0 selects none.
void LongProgressNode::select(int level)
{
    selected_index = level;
    for (int number = 1; Node * stop : level_list) stop->need("click_node").setVisible(number++ == level);
}

// --- One level's details ---

void LongProgressNode::updateCurPrivateBenefits(int number, bool hideFinish)
{
    const PrivateLevel& level = trackLevel(number);
    Node& emblem = details_.need("private_icon");
    // Only the children are replaced. The node itself stays, and so does the scaling that
    // updateLongProgress() runs on it.
    emblem.removeAllChildren();
    SpineTools::addSpineAnimation(
        emblem,
        {.file = format("achievement_packs/profile_card/spines/private/%d", level.tier()), .isLoop = true});
    details_.need<Label>("private_level").setText(MainScreenArt::nameOf(level));
    updateReward(level, hideFinish);
    updateBenefits(level);
}

void LongProgressNode::updateReward(const PrivateLevel& level, bool hideFinish)
{
    // showRewardCollected() and flyRewards() work on this layout, so it has to be filled before
    // either is called. Level 1 gets one too, though it is hidden below.
    rewardLayout = &CommonRewardLayout::fill(
        details_.need("private_node.reward_node"),
        Rewards::described({{"cash", level.coin}, {"achievementToken", level.token}}),
        {.cell = {.size = 140, .outline_color = {16, 0, 0}, .common_item_btn = true}, .spacing = 20});
    bool pays = level.number > 1; // else the emblem stands in the middle
    details_.need("private_node").setVisible(pays);
    details_.need("private_level").setPosition(pays ? 110 : 0, 92);
    for (const char* part : {"glow", "private_icon"})
        details_.need(part).setPosition(pays ? -204 : 0, pays ? 12 : -14);
    // hideFinish shows a level that has been reached as still unpaid, for the time until its
    // rewards have flown.
    showRewardCollected(level.number <= cur_index && !hideFinish);
}

void LongProgressNode::showRewardCollected(bool open, bool isAni)
{
    for (const auto& tick : details_.need("private_node.collected").children()) {
        // A pop that is still running would fight with the scale set next. An animated tick starts
        // from 0, grows to 1.2 and settles at 1.
        tick->stopAll();
        tick->setScale(open && !isAni ? 1 : 0);
        if (open && isAni) tick->run(sequence(scaleTo(0.15, 1.2f), scaleTo(0.1, 1)));
    }
    // The tick and the amount take turns: a collected reward shows no number.
    for (RewardCell* cell : rewardLayout->nodeList()) cell->num.setVisible(!open);
}

void LongProgressNode::updateBenefits(const PrivateLevel& level)
{
    constexpr float kTop = 46, kLineHeight = 26;
    constexpr Color kRaised{120, 240, 150}, kPlain{255, 255, 255};
    Node& benefits = details_.need("benefits_node");
    int shown = 0;
    for (size_t kind = 0; kind < level.benefits.size(); ++kind) {
        double value = level.benefits[kind], before = trackLevel(level.number - 1).benefits[kind];
        Node& line = benefits.need(format("list_node.single_node%zu", kind + 1));
        line.setVisible(value > 0);
        if (value <= 0) continue;
        // A benefit that grows from 5 to 8 percent is raised and turns green. One that was 0
        // before is new instead, and an unchanged one stays plain.
        bool isRaised = before > 0 && value > before;
        // Only visible lines are counted, so a missing benefit leaves no gap: the lines stand at
        // 46, 20, -6 and so on.
        line.setPosition(0, kTop - kLineHeight * static_cast<float>(shown++));
        // Fourteen digits hide the rounding of doubles: 0.07 * 100 is slightly more than 7 and
        // still prints as +7%.
        line.need<Label>("count").setText(format("+%.14g%%", value * 100));
        line.need("new").setVisible(before <= 0);
        for (const char* label : {"count", "desc"}) line.need(label).setColor(isRaised ? kRaised : kPlain);
        for (const char* marker : {"up", "ani_down"}) line.need(marker).setVisible(isRaised);
        auto& shine = line.need<Skeleton>("ani_down");
        if (isRaised)
            SpineTools::playAnimationDelayCallback(
                shine, "animation1", [&shine] { SpineTools::spChangeAnimation(shine, "animation2", true); });
    }
    benefits.need("line_node").setVisible(shown > 0);
    benefits.need("no_brenefits").setVisible(shown == 0);
}

// --- A new level ---

void LongProgressNode::updateLongProgress(int levelBefore, const Prize& prize, std::function<void()> paid)
{
    // This already sets cur_index to the new level, while the details below still show the old
    // one.
    updateTrack();
    scrollToCurrentLevel();
    updateCurPrivateBenefits(levelBefore);
    details_.need("private_icon")
        .run(sequence(scaleTo(0.3, 1.2f), scaleTo(0.1, 0.8f), call([this] {
                          // The change happens 0.4 seconds in, when the emblem is smallest.
                          // Clearing the selection overrides a tap made in the meantime.
                          select(0);
                          updateCurPrivateBenefits(cur_index, true);
                      }),
                      scaleTo(0.1, 1)));
    // flyRewards() starts the flight when `pay` runs, and its result is the wait before the tick.
    // With nothing selected, selected_index is 0 and passes the test, so the current level gets
    // its tick.
    auto pay = [this, levelBefore, prize, paid] {
        run(sequence(delay(flyRewards(levelBefore, prize)), call([this, paid] {
                         // The player may be looking at another level by now.
                         showRewardCollected(selected_index <= cur_index, true);
                         paid();
                     })));
    };
    // The emblem's animation takes 0.5 seconds, so after 1 second the new level's reward is in
    // place to fly from.
    run(sequence(delay(1), call(pay)));
}

double LongProgressNode::flyRewards(int levelBefore, const Prize& prize)
{
    int tokens = 0;
    // A rise may pass several levels: from 2 to 4, the tokens of levels 3 and 4 are added up.
    for (int number = levelBefore + 1; number <= cur_index; ++number) tokens += trackLevel(number).token;
    Node* tokenCell = rewardLayout->findDeep(Reward{RewardKind::AchievementToken}.name());
    auto screen = AchievementController::getInstance().getAchievementMainDialogRef<AchievementMainDialog>();
    // Without the main screen no tokens fly. If the details show no token cell, they start from
    // the whole layout.
    if (screen && tokens > 0) screen->flyTokens(tokenCell ? *tokenCell : *rewardLayout, tokens);

    double coins = prize.rewards().amountOf(RewardKind::Coins);
    // Only the coins set the length of the wait. Without coins the tick and `paid` follow at once,
    // even if tokens are still flying.
    if (coins <= 0) return 0;
    double seconds = RewardFlight::playCommonCollectPrizesAni({{RewardKind::Coins, coins}}, *rewardLayout);
    prize.creditFlown();
    return seconds;
}
