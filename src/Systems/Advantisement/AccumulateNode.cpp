/*
 * Shows the day's advert count as a bar with prize bubbles, and pays a prize when the count
 * arrives at its step. The constructor draws the present state without animation. Later
 * updateProgress reads the new count, moves the bar and, a second on, either refreshes the bubbles
 * or starts the payment. The payment first goes through the owner's before_collect_reward_, and
 * the prize flies when the owner calls back. cur_progress_ keeps the count handled last, so that
 * the same count does not pay twice.
 */
#include "src/Systems/Advantisement/AccumulateNode.h"

#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr int kBarSteps = 10;

int advertsCounted()
{
    return AdvantisementControl::getInstance().getAccProgress();
}

} // namespace

AccumulateNode::AccumulateNode(BeforeCollect before_collect_reward)
    : before_collect_reward_(std::move(before_collect_reward)),
      root_(add(CreatorUITools::getInstance().createUi("advantisement/ad_common/ui/process_node"))
                .need("root")),
      cur_progress_(advertsCounted())
{
    setName("accumulate");
    moveBar(cur_progress_, 0);
    int number = 0;
    // Bubbles are numbered from 1 in the order of REWARD_PART, so the layout must place them in
    // that order.
    for (int step : AdvertRules::REWARD_PART)
        reward_list_[step].node = &root_.need("reward_bubble_" + std::to_string(++number));
    Value prizes = AdvantisementControl::getInstance().getAccPrize();
    for (auto& [step, bubble] : reward_list_) {
        Rewards rewards = Rewards::described(prizes.at(std::to_string(step)));
        if (!rewards.empty())
            bubble.cell = &prizeNode(step).add(std::make_shared<RewardCell>(
                rewards.front(), RewardCell::Style{.size = 96, .num_scale = 1.05f, .common_item_btn = true}));
        resetSingleReward(step, 0);
    }
}

void AccumulateNode::moveBar(int count, double seconds)
{
    // A count of 12 is drawn as a full bar reading 10/10.
    int shown = std::min(count, kBarSteps);
    auto& bar = root_.need<SpriteBar>("process");
    auto uncoverGlow = [&bar, &mask = root_.need("spine_mask")](double percent) {
        // The mask follows the filled part: at 4 of 10 steps it is 40% of the bar's width.
        mask.setSize({bar.width() * static_cast<float>(percent / 100), mask.height()});
    };
    double percent = 100.0 * shown / kBarSteps;
    bar.progressTo(seconds, percent, {}, uncoverGlow);
    if (seconds == 0) uncoverGlow(percent);
    root_.need<Label>("count").setText(std::to_string(shown) + "/" + std::to_string(kBarSteps));
}

void AccumulateNode::updateProgress(const Prize& stepPrize, const Once<>& ended)
{
    int count = advertsCounted();
    // Above ten no step is left to pay. Ten itself goes on, so a prize on the last step can still
    // be paid.
    if (count > kBarSteps) return ended();
    moveBar(count, 0.5);
    run(sequence(delay(1), call([=, this] {
                     // The exchange stands first so that the count is stored even when it is not a
                     // step. Going from 2 to 3 compares 2 < 3 and may pay; a second call at 3
                     // compares 3 < 3 and does not.
                     bool isNewStep =
                         std::exchange(cur_progress_, count) < count && reward_list_.contains(count);
                     bool pays = isNewStep && !stepPrize.empty();
                     // Also earlier steps, which were passed unseen when a reply was lost.
                     for (const auto& [step, bubble] : reward_list_)
                         if (!pays || step != count) resetSingleReward(step, 0.5);
                     pays ? showAccReward(count, stepPrize, ended) : ended();
                 })));
}

void AccumulateNode::showAccReward(int step, const Prize& prize, const Once<>& ended)
{
    SpineTools::addSpineAnimation(*reward_list_[step].node,
                                  {.file = "advantisement/ad_common/spines/acc/qipao", .zOrder = 1});
    // The owner may call back later, so the lambda holds its own copies of the prize and of
    // `ended`.
    before_collect_reward_(step, [=, this] {
        prize.flyFrom(prizeNode(step), ended, {.pause = 1});
        resetSingleReward(step, 0.5);
    });
}

/// A step that was reached shows a mark over its dimmed prize.
void AccumulateNode::resetSingleReward(int step, double seconds)
{
    // The count is read afresh, so a step that is no longer reached loses its mark again.
    bool isReached = step <= advertsCounted();
    auto fade = [seconds](Node& node, int opacity) {
        if (seconds > 0)
            node.run(fadeTo(seconds, opacity));
        else
            node.setOpacity(opacity);
    };
    const Bubble& bubble = reward_list_[step];
    fade(prizeNode(step), isReached ? 127 : 255);
    fade(bubble.node->need("finish"), isReached ? 255 : 0);
    if (bubble.cell) fade(bubble.cell->num, isReached ? 0 : 255);
}

void AccumulateNode::updateDoubleRewardNumber(int step, const Rewards& paid)
{
    RewardCell* cell = reward_list_.at(step).cell;
    if (!cell) return;
    // If the cell shows 50 and the server paid 100 of that kind, it shows 100. If the payment has
    // none of that kind, twice the shown amount is used, also 100.
    double amount = paid.amountOf(cell->reward().kind);
    cell->setData(amount > 0 ? amount : 2 * cell->reward().amount);
}
