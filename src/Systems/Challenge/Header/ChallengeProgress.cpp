/*
 * Draws the mission icon, the progress bar and the prize slot, and plays a token record on them.
 * showLadder sets the present state at once, and showLadderBefore works back from a record to the
 * state that preceded it. addProgress then plays the record forward as one sequence on the prize
 * slot: a fillStep for each completed level, then a last roll to the record's final values. Steps
 * count from 1; they index the record's lists and give the level through levelOfStep. From the
 * highest prize level on, the bar's look and the prize's layout change to the endless ones.
 */
#include "src/Systems/Challenge/Header/ChallengeProgress.h"

#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/ExtraPrizeItem.h"
#include "src/Systems/Challenge/PrizePair.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll2.h"
#include "src/UI/SpineTools.h"

namespace {

// The label and the bar both roll for this time, and the sequences wait for it, so a change here
// keeps them together.
constexpr double kBarStep = 15 / 60.0;
constexpr float kLonePrizeScale = 0.52f;

// One look of the bar: picture, insets and size for its fill and its frame, and the outline of its
// text. The order of the table's rows matters, because applyBarStyle computes the index.
struct LadderBarStyle {
    struct Slice {
        const char* picture;
        Rect insets;
        Size size;
    } fill, frame;
    Color outline;
};
// clang-format off
const LadderBarStyle kLadderBarStyles[] = {
    {{"common/common_3", {15, 0, 30, 32}, {468, 32}}, {"common/common_1", {15, 0, 30, 40}, {474, 40}}, {1, 78, 0}},
    {{"endless_item/progress", {49, 0, 2, 29}, {468, 32}}, {"common/common_1", {15, 0, 30, 40}, {474, 40}}, {59, 25, 1}},
    // With an extra prize:
    {{"challenge_node/challenge_node_16", {29, 0, 2, 23}, {433, 23}}, {"challenge_node/challenge_node_15", {29, 0, 2, 31}, {441, 31}}, {1, 78, 0}},
    {{"endless_item/progress", {49, 0, 2, 29}, {468, 23}}, {"challenge_node/challenge_node_15", {29, 0, 2, 31}, {474, 31}}, {59, 25, 1}},
};
// clang-format on

std::string ladderFrame(const std::string& name)
{
    return "#challenge/textures/" + name + ".png";
}

int levelsCompletedBy(const Value& record)
{
    return static_cast<int>(record["target_complete"].length());
}

/// The level that a record's fill step completes; steps count from 1.
int levelOfStep(const Value& record, int step)
{
    // A record that reached level 7 with three completed levels gives 4, 5 and 6 for steps 1 to 3.
    // With no completed level, step 1 gives the record's own level.
    return record["level"].countUpTo(INT32_MAX) - levelsCompletedBy(record) + step - 1;
}

ChallengeControl& shownLadder()
{
    return ChallengeControl::getInstance();
}

} // namespace

// The members are initialised in the order of their declaration, so btn_info comes first and its
// initialiser calls build. The other lookups need the layout which that call creates. The mode and
// the flag go in as arguments because guide_mode and hasExtraPrizeFlag are not yet set at that
// point.
ChallengeProgress::ChallengeProgress(ChallengeGuideMode mode, bool hasExtraPrize)
    : btn_info(build(mode, hasExtraPrize).need<Button>("btn_info")),
      btn_progress(need<Button>("btn_progress")), node_token_target(need("node_token_target")),
      guide_mode(mode), hasExtraPrizeFlag(hasExtraPrize), sprt_progress(need<SpriteBar>("sprt_progress")),
      label_progress(need<Label>("label_progress")), node_prize(need("node_prize")),
      spine_lizi(need("spine_lizi"))
{
    setName("currentProgress");
    btn_info.setFeedback(Button::Feedback::Grey);
    sprt_progress.changeIntoClip(spine_lizi, {10, 0});
    LabelNumRoll2::of(label_progress).nrInit(0, 0, 60, [](double exp, double target) {
        return FONTS::format(exp, true) + " / " + FONTS::format(target, true);
    });
    const ChallengeConfig::Mission* mission = shownLadder().getMissionConfig();
    // Without a mission the block has no token icon, and playCollect returns early.
    if (!mission) return;
    if (Skeleton* icon = SpineTools::addSpineAnimation(
            need("token_parent.node_spine"),
            {.file = mission->spine_icon.path, .animateName = mission->spine_icon.anim_idle, .isLoop = true}))
        icon->setName("spine_token");
}

Node& ChallengeProgress::build(ChallengeGuideMode mode, bool hasExtraPrize)
{
    // A guide takes its own layout whether or not there is an extra prize.
    CreatorUITools::getInstance().createUi(mode != ChallengeGuideMode::Off ? "challenge/ui/guide_progress"
                                           : hasExtraPrize ? "challenge/ui/challenge_progress2"
                                                           : "challenge/ui/challenge_progress",
                                           *this);
    return *this;
}

void ChallengeProgress::showLadder()
{
    const ChallengeControl& ctl = shownLadder();
    applyBarStyle(ctl.isMaxLevel());
    setBar(ctl.getCurExp(), ctl.getTarExp());
    createCurReward(ctl.getCurLevel(), ctl.getExtraPrize(), ctl.getExtraPrizeTs());
    // fillStep animates the scale of this same node, so it is set here to fit the kind of prize
    // now shown.
    node_prize.setScale(prizeScale(ctl.getCurLevel()));
}

void ChallengeProgress::showLadderBefore(const Value& record)
{
    Value completed = record["target_complete"];
    int level = levelOfStep(record, 1);
    // Taking the gain away and adding the completed targets back gives the old amount. With exp
    // 30, a gain of 100 and completed targets 50 and 60 it is 30 - 100 + 110 = 40, shown against
    // the first completed target as 40 / 50.
    double exp = record["exp"].number() - record["delta_token"].number();
    for (const Value& target : completed.list()) exp += target.number();
    applyBarStyle(level >= shownLadder().getMaxPrizeLevel());
    setBar(std::max(0.0, exp), completed[1].number(record["target"].number()));
    createCurReward(level, shownLadder().getExtraPrize(), shownLadder().getExtraPrizeTs());
    node_prize.setScale(prizeScale(level));
}

void ChallengeProgress::playCollect()
{
    auto* icon = find<Skeleton>("token_parent.node_spine.spine_token");
    const ChallengeConfig::Mission* mission = shownLadder().getMissionConfig();
    if (!icon || !mission) return;
    icon->play(mission->spine_icon.anim_collect, false);
    // The collect animation plays once, and the queued idle loop takes over after it.
    icon->queue(mission->spine_icon.anim_idle, true);
}

// --- The bar ---

void ChallengeProgress::applyBarStyle(bool isEndless)
{
    // The guide's layout keeps its own look; the styles are for the ladder's two layouts only.
    if (guide_mode != ChallengeGuideMode::Off) return;
    // The extra prize selects the second pair of rows and the endless mode the second row of a
    // pair: both together give 2 + 1 = 3, the last row.
    const auto& [fill, frame, outline] = kLadderBarStyles[2 * hasExtraPrizeFlag + isEndless];
    auto& rim = need<NineSlice>("sprt_progress_frame");
    sprt_progress.setPicture(ladderFrame(fill.picture), fill.insets);
    sprt_progress.setSize(fill.size);
    // The particles shrink with the bar: a fill 433 wide gives a scale of about 0.83 in place of
    // 0.9.
    spine_lizi.setScale(0.9f * fill.size.width / 468);
    rim.setPicture(ladderFrame(frame.picture), frame.insets);
    rim.setSize(frame.size);
    label_progress.setOutline(outline, 4);
    if (!isEndless) return;
    for (Node* part : std::initializer_list<Node*>{&sprt_progress, &rim, &label_progress})
        part->setPosition(hasExtraPrizeFlag ? -20 : 0, part->y()); // two prizes are wider
    btn_info.setVisible(hasExtraPrizeFlag);
}

// Sets the bar without movement. Rolls still running are stopped first, or they would go on and
// overwrite the new values.
void ChallengeProgress::setBar(double exp, double target)
{
    auto& text = LabelNumRoll2::of(label_progress);
    text.nrStopRoll();
    text.nrSetCurValue(exp, target);
    sprt_progress.stopAll();
    // The divisor is at least 1, so a target of 0 causes no division by zero. An exp of 30 with a
    // target of 120 gives 25 percent.
    sprt_progress.setPercentage(100 * exp / std::max(1.0, target));
}

void ChallengeProgress::rollBar(double exp, double target)
{
    auto& text = LabelNumRoll2::of(label_progress);
    text.nrStopRoll();
    text.nrStartRoll({}, {}, exp, target, kBarStep);
    sprt_progress.progressTo(kBarStep, 100 * exp / std::max(1.0, target));
}

// --- Levels ---

bool ChallengeProgress::endsGuide(const Value& record) const
{
    // The star guide ends only with a record that completes at least one level and arrives at the
    // highest prize level; arriving there without a completed level does not count.
    return guide_mode == ChallengeGuideMode::Star && levelsCompletedBy(record) > 0 &&
           record["level"].integer() >= shownLadder().getMaxPrizeLevel();
}

// Everything is queued on node_prize. Replacing the prize removes only that node's children, so
// the sequence running on the node itself goes on. The record is captured by value because the
// steps run after this call has returned.
void ChallengeProgress::addProgress(const Value& record, const Once<>& done)
{
    int levels = levelsCompletedBy(record);
    std::vector<Action> steps;
    for (int step = 1; step <= levels; ++step) steps.push_back(fillStep(record, step));
    steps.push_back(call([this, record] {
        // The style changes only after the fill steps, so the last ordinary level still fills in
        // its own look. When the guide ends there is no further roll, as fillStep has hidden the
        // text.
        applyBarStyle(record["level"].integer() >= shownLadder().getMaxPrizeLevel());
        if (!endsGuide(record)) rollBar(record["exp"].number(), record["target"].number());
    }));
    // The roll runs on the label and the bar, not in this sequence, which would otherwise reach
    // `done` at once.
    if (levels == 0) steps.push_back(delay(kBarStep));
    steps.push_back(call([done] { done(); }));
    node_prize.run(sequenceOf(std::move(steps)));
}

/// An action for the prize slot: the bar fills, the prize pops, and the next one takes its place.
Action ChallengeProgress::fillStep(const Value& record, int step)
{
    int level = levelOfStep(record, step);
    Value targets = record["target_complete"];
    bool isEnd = endsGuide(record);
    auto fill = [this, target = targets[step].number()] { rollBar(target, target); };
    auto finish = [this, isEnd] {
        if (!isEnd) return;
        ActionTools::scaleShow(need("sprt_finished"));
        btn_info.setVisible(false);
    };
    // The next bar starts empty against the following completed target, or against the record's
    // own target after the last step. With targets 50 and 60 and a record target of 80, step 1
    // resets to 0 / 60 and step 2 to 0 / 80.
    auto resetBar = [this, isEnd, next = targets[step + 1].number(record["target"].number())] {
        if (!isEnd) return setBar(0, next);
        need("sprt_completed").setVisible(true);
        label_progress.setVisible(false);
    };
    auto renew = [this, record, step] {
        showNextPrize(record, step);
        auto& sparks = need<Skeleton>("spine_jieshou");
        sparks.setVisible(true);
        sparks.play("ani_lizi", false);
    };
    // The prize is exchanged after 5 + 10 + 8 = 23 frames of a sixtieth of a second, when the slot
    // is at scale 0, so the change is not seen. It grows back to the scale of the next level,
    // which may differ from that of the completed one.
    Action pop = sequence(scaleTo(5 / 60.0, 1.1f * prizeScale(level)), delay(10 / 60.0), scaleTo(8 / 60.0, 0),
                          call(renew), scaleTo(8 / 60.0, prizeScale(level + 1)));
    // The pop waits until the bar is full. The bar resets 18 frames into the pop, while the old
    // prize is shrinking. The pop lasts 31 frames, so a whole step takes 15 + 31 = 46.
    return sequence(call(fill), delay(kBarStep), call(finish),
                    together(std::move(pop), sequence(delay(18 / 60.0), call(resetBar))));
}

void ChallengeProgress::showNextPrize(const Value& record, int step)
{
    ChallengeControl& ctl = shownLadder();
    int level = levelOfStep(record, step) + 1;
    // createCurReward ignores the extra prize in these cases, so an empty one is enough.
    if (!hasExtraPrizeFlag || level >= ctl.getMaxPrizeLevel()) return createCurReward(level, {}, 0);
    // The last step arrives at the level where the player now stands, so the extra prize and its
    // end come from the control, after its begin has been set. Earlier steps show levels already
    // completed and look in the record first.
    if (step == levelsCompletedBy(record)) {
        ctl.setExtraPrizeBeginTs();
        return createCurReward(level, ctl.getExtraPrize(), ctl.getExtraPrizeTs());
    }
    double end = ctl.getExtraPrizeSystemTs(level);
    // The lists begin with the first completed level only when its extra prize was won.
    int entry = record["is_cur_extra"] == 1 ? step + 1 : step;
    // Step 1 shows the second completed level. That is entry 2 when the lists begin with the first
    // completed level, and entry 1 when they do not.
    Value won = record["extra_prize_list"][entry];
    if (ServerClock::getTsLeftTime(end) <= 0)
        end = record["extra_ts_list"][entry].number(ctl.getExtraPrizeTs());
    // Without an entry in the record, the control's present extra prize stands in.
    createCurReward(level, won ? ctl.converted(won) : ctl.getExtraPrize(), end);
}

// --- The prize slot ---

float ChallengeProgress::prizeScale(int level) const
{
    // A pair with an extra prize has scales of its own in its two places, so the slot stays at 1.
    // A lone prize and the endless prizes rely on the slot being smaller.
    return hasExtraPrizeFlag && level < shownLadder().getMaxPrizeLevel() ? 1 : kLonePrizeScale;
}

void ChallengeProgress::createCurReward(int level, const Value& extraPrize, double extraTs)
{
    Value prize = shownLadder().getLevelPrize(level);
    // The slot is used again for each level, so the previous prize has to go first.
    node_prize.removeAllChildren();
    // The endless check comes before the one for extra prizes, so the endless levels never show
    // one.
    if (level >= shownLadder().getMaxPrizeLevel()) return createEndlessReward(prize);
    if (!hasExtraPrizeFlag) {
        ChallengeArt::createCommonReward(prize, node_prize);
        return;
    }
    PrizePair pair = PrizePair::addTo(node_prize, {-40, 0.42f}, {55, 1});
    ChallengeArt::createCommonReward(prize, pair.left);
    if (!extraPrize.empty())
        pair.right.add(std::make_shared<ExtraPrizeItem>(ExtraPrizeItem::Params{extraPrize, extraTs}));
}

void ChallengeProgress::createEndlessReward(const Value& prize)
{
    // Without extra prizes, the endless mode has no info button; a guide keeps it.
    if (guide_mode == ChallengeGuideMode::Off) node_prize.setPosition(hasExtraPrizeFlag ? 250 : 286, 5);
    // A prize of several kinds is split into coins and the rest; a single kind takes the whole
    // slot.
    if (Rewards::described(prize).size() > 1)
        PrizePair::addTo(node_prize, {-65, 0.8f}, {55, 0.8f}, 1.5f).showSplit(prize);
    else
        ChallengeArt::createCommonReward(prize, node_prize);
}
