/*
 * Draws the points bar with its milestones and their rewards. refreshProgress turns the points
 * into a percentage, maps that to a height on the bar through kMatchDots, and derives from the
 * height which milestones are reached. The dots and reward cells are then set from that number and
 * the collect flags.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassProgress.h"

#include "engine/core/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPasses.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/SpineTools.h"

#include <cmath>

namespace {

struct MatchDot {
    double points, bar; // percentages
};
// Milestones are not spaced on the bar in proportion to their points. Both columns must keep
// rising, as parsePercentgae divides by the difference between neighbours.
constexpr MatchDot kMatchDots[] = {{0, 0}, {25.0 / 3, 14}, {20, 32}, {100.0 / 3, 57}, {100, 95}};
// The first entry is the empty bar, not a milestone, so five entries make four.
constexpr int kMilestoneCount = static_cast<int>(std::size(kMatchDots)) - 1;

/// Uncovers the fill from below, by the height of the mask that it lies in.
class RisingFill : public Gauge {
public:
    // full_ has to be taken before changed() first shrinks the mask. The base constructor cannot
    // reach this override, so it is called here.
    explicit RisingFill(Node& mask) : mask_(mask), full_(mask.size()) { RisingFill::changed(); }

private:
    void changed() override { mask_.setSize({full_.width, full_.height * share()}); }

    Node& mask_;
    Size full_;
};

} // namespace

LongPassProgress::LongPassProgress(Node& section, const Value& data, const std::function<void(int)>& collect)
    : bar_(section.need("Node_ProgressRoot")), rewards_(section.need("Node_RewardRoot")),
      MAX_PASS_CNT(LongPasses::getInstance().MAX_PASS_CNT)
{
    // The name has to be in place before refreshProgress below looks the fill up.
    bar_.add(std::make_shared<RisingFill>(bar_.need("Mask_Progress"))).setName("realProgress");
    for (int index = 1; index <= kMilestoneCount; ++index) {
        Node &dot = bar_.need(format("Node_DotList.Node_Dot_%d", index)),
             &cell = rewards_.need(format("Node_Reward_%d", index));
        for (Node* node : {&dot, &cell}) node->setVisible(data["point_limit"].has(index));
        dot.need<Label>("Label_Dot").setText(format("%.0f", data["point_limit"][index].number()));
        CommonRewardLayout::fill(
            rewardNode(index), BaseLongPassControl::mergeStampList(data["point_prize"][index]),
            {.cell = {.size = 96, .common_item_btn = true}, .spacing = 0, .maxWidth = 104});
        cell.need<Button>("Button_Collect").onClick([collect, index] { collect(index); });
        cell.need("Sp_Gain").run(forever(rotateBy(8, 360)));
    }
    refreshProgress(data);
}

double LongPassProgress::parsePercentgae(double pointPercent)
{
    // Full points fill the bar beyond the last dot at 95. This also keeps the loop below from
    // running off the end of the table.
    if (pointPercent >= 100) return 100;
    const MatchDot* last = kMatchDots;
    while (last[1].points <= pointPercent) ++last;
    // Interpolates between two dots: 50 percent of the points lies between 33.3 and 100, giving 57
    // + 38 * 16.67 / 66.67 = 66.5.
    return last->bar +
           (last[1].bar - last->bar) * (pointPercent - last->points) / (last[1].points - last->points);
}

int LongPassProgress::parseBackDotIndex(double barPercent)
{
    double rounded = std::round(barPercent * 1e5) / 1e5; // points exactly at a milestone reach it
    int reached = 0;
    while (reached < kMilestoneCount && kMatchDots[reached + 1].bar <= rounded) ++reached;
    // A bar at 66.5 has passed 14, 32 and 57 but not 95, so three milestones are reached.
    return reached;
}

void LongPassProgress::refreshProgress(const Value& data, double seconds)
{
    Value limits = data["point_limit"];
    // Limits count from 1, so the length is the index of the last one, which is the full score. A
    // missing or zero limit leaves the former value, as it is divided by below.
    if (double last = limits[static_cast<int>(limits.length())].number(); last > 0) MAX_PASS_CNT = last;
    double points = data["point"].number();
    bar_.need<Label>("Label_PassCnt").setText(points >= MAX_PASS_CNT ? "DONE" : format("%.0f", points));
    double percent = parsePercentgae(points / MAX_PASS_CNT * 100);
    bar_.need<Gauge>("realProgress").progressTo(seconds, percent);
    // Dots and rewards take the final state at once, even while the fill is still rolling.
    setProgressDotView(parseBackDotIndex(percent));
    setProgressRewardView(parseBackDotIndex(percent), data["collect_flag"]);
}

void LongPassProgress::setProgressDotView(int reached) const
{
    for (int index = 1; index <= kMilestoneCount; ++index) {
        Node& dot = bar_.need(format("Node_DotList.Node_Dot_%d", index));
        // Sp_Light stands for a milestone still ahead, Sp_Dark for one reached.
        dot.need("Sp_Light").setVisible(reached < index);
        dot.need("Sp_Dark").setVisible(reached >= index);
    }
}

void LongPassProgress::setProgressRewardView(int reached, const Value& collect_flag) const
{
    for (int index = 1; index <= kMilestoneCount; ++index) {
        // Collected wins over reached, so a cell never shows the button and Sp_Gain together with
        // Sp_Get.
        bool isCollected = collect_flag[index] == 1, isDue = !isCollected && index <= reached;
        Node &reward = rewardNode(index), &cell = *reward.parent();
        cell.need("Button_Collect").setVisible(isDue);
        cell.need("Sp_Gain").setVisible(isDue);
        cell.need("Sp_Get").setVisible(isCollected);
        // Both outcomes are written each time, so a cell can move from due to collected without a
        // reset.
        reward.setPosition(0, isDue ? 10 : 0);
        reward.setGrey(isCollected);
        reward.setOpacity(isCollected ? 130 : 255);
    }
}

Node& LongPassProgress::rewardNode(int index) const
{
    return rewards_.need(format("Node_Reward_%d.Node_Reward", index));
}

Vec2 LongPassProgress::landingPlace() const
{
    // World coordinates let a badge under another parent aim here. playLanding uses the same node,
    // so the effect appears where the badge arrives.
    return bar_.need("Spine_CollectPoint").toWorld({});
}

void LongPassProgress::playLanding() const
{
    SpineTools::addSpineAnimation(bar_.need("Spine_CollectPoint"),
                                  {.file = "long_pass/spines/collect_point"});
}
