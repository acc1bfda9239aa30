/*
 * Settles how rewards are laid out in a bubble and in what order a prize table is listed.
 */
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <iterator>
#include <utility>

std::vector<Vec2> Act_5007804_ActivityConfig::bubbleRewardLayout(size_t count)
{
    switch (count) {
    case 1:
        return {{0, 0}};
    case 2:
        if (Random::shared().chance(0.5)) return {{-30, 34}, {22, -22}};
        return {{30, 34}, {-22, -22}};
    case 3:
        return {{0, 36}, {-32, -24}, {32, -24}};
    default:
        // Also serves 0 and more than 4, so the result can differ in length from the count.
        return {{-30, 20}, {30, 35}, {-30, -35}, {30, -20}};
    }
}

Rewards Act_5007804_ActivityConfig::normalizeActFlatPrize(const Value& flat)
{
    Rewards all = Rewards::described(flat), ordered;
    auto take = [&](auto belongs) {
        std::ranges::copy_if(all, std::back_inserter(ordered), belongs);
        std::erase_if(all, belongs);
    };
    take([](const Reward& reward) { return reward.variant == "token2"; });
    take([](const Reward& reward) { return reward.variant == "token1"; });
    // What this leaves behind is frames only, which the loop below relies on.
    take([](const Reward& reward) { return reward.kind != RewardKind::Frame; });
    for (Reward frame : all)
        for (double count = std::exchange(frame.amount, 1); count >= 1; --count) ordered.push_back(frame);
    return ordered;
}
