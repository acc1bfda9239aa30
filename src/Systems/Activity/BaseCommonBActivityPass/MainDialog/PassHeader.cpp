/*
 * Shows the player's tokens on the way to the next level, or to the next coins of the box after
 * the last level. refreshTokenProgress() draws a snapshot at once, while grow() queues one filling
 * of the bar after another. The queue runs on progress_node and each filling on the bar itself, so
 * the two can be stopped separately.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassHeader.h"

#include "src/Common/FONTS.h"
#include "src/UI/SpineTools.h"

PassHeader::PassHeader(Node& mp_node, const Value& state)
    : state_(state), progress_node(mp_node.need("progress_node")), count_node(mp_node.need("count_node")),
      r_reward(progress_node.need("r_reward")), bar(progress_node.need<Gauge>("bar")),
      lbl(progress_node.need<Label>("lbl"))
{
}

void PassHeader::refreshTokenProgress(const PassProgress& shown)
{
    // Drops the steps of grow() that are still to come, the call of its `done` among them.
    progress_node.stopAll();
    showLevel(shown.level, shown.token);
    r_reward.need<Label>("coins_node.lbl")
        .setText(FONTS::formatByCount4(state_["piggy_level_up_coins"].number(100000), 5, true, true));
    showTotalIfFull(shown.piggy);
}

void PassHeader::showLevel(int level, double token)
{
    bool isLast = level >= HolidayPassRows::kLevels;
    r_reward.need("level_node").setVisible(!isLast);
    r_reward.need("coins_node").setVisible(isLast);
    // The bar leads to the next level: at level 4 it shows 5, with the tokens that level 4 needs.
    // A filling still running would overwrite the new value, so it is stopped before the tokens
    // are drawn.
    r_reward.need<Label>("level_node.lbl").setText(std::to_string(level + 1));
    bar.stopAll();
    showTokens(token, PassProgress::targetAt(state_, level));
}

void PassHeader::showTokens(double token, double target)
{
    bar.setPercentage(100 * token / target);
    // The animation passes through fractions, which the text cuts off: 37.6 of 50 fills the bar to
    // 75.2 but counts as 37. `target` must not be 0.
    lbl.setText(FONTS::formatByCount4(static_cast<double>(static_cast<int64_t>(token))) + "/" +
                FONTS::formatByCount4(target));
}

void PassHeader::showTotalIfFull(double piggy)
{
    bool isFull = piggy >= state_["max_piggy"].number(999);
    progress_node.setVisible(!isFull);
    count_node.setVisible(isFull);
    count_node.need<Label>("lbl").setText(FONTS::formatByCount4(state_["total_token"].number(), 7));
}

void PassHeader::grow(const PassProgress& shown, std::function<void()> boxLevelGained,
                      std::function<void()> done)
{
    PassProgress now = PassProgress::of(state_);
    std::vector<Action> steps;
    double from = shown.token;
    // Used just while the steps are built, so it may capture by reference. The steps run later and
    // copy `from`, which is reset to 0 for the next bar.
    auto addFullBar = [&](int level, int nextLevel) {
        steps.push_back(
            sequence(call([this, level, from] { fill(level, from, PassProgress::targetAt(state_, level)); }),
                     delay(kPassStepSeconds), call([this, nextLevel] {
                         showLevel(nextLevel, 0);
                         r_reward.run(sequence(scaleTo(0.15, 1.25f), scaleTo(0.15, 1)));
                     })));
        from = 0;
    };
    // From level 3 with 20 tokens to level 5 with 10, the bar fills from 20 to the target of level
    // 3, from 0 to that of level 4, and then from 0 to 10. In the box, piggy_level 1 to 3 gives
    // two full bars, each followed by boxLevelGained.
    for (int level = shown.level; level < now.level; ++level) addFullBar(level, level + 1);
    for (int box = shown.piggy_level; now.isAtLastLevel() && box < now.piggy_level; ++box) {
        addFullBar(now.level, now.level);
        steps.push_back(call(boxLevelGained));
    }
    steps.push_back(call([this, now, from] {
        showTotalIfFull(now.piggy);
        // A full box has just hidden the bar, and then there is nothing left to fill.
        if (progress_node.isVisible()) fill(now.level, from, now.token);
    }));
    // At the last level `done` waits for one more step; below it, `done` comes as soon as the last
    // filling has begun.
    if (now.isAtLastLevel()) steps.push_back(delay(kPassStepSeconds));
    steps.push_back(call(std::move(done)));
    progress_node.run(sequenceOf(std::move(steps)));
}

void PassHeader::fill(int level, double from, double to)
{
    playProgressUpAni();
    bar.run(progress(
        kPassStepSeconds, from, to,
        [this, target = PassProgress::targetAt(state_, level)](double token) { showTokens(token, target); }));
}

void PassHeader::playProgressUpAni()
{
    SpineTools::addSpineAnimation(progress_node.need("ani_node"),
                                  {.file = "holiday_pass/spines/main/jindutiao"});
}
