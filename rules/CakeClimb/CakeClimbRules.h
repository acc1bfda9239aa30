#pragma once

#include "engine/core/Value.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

/// The arithmetic of the cake climb, for client and server. Its target lists hold increments: what the next
/// stage or level needs beyond the one before.
namespace CakeClimbRules {

inline constexpr int kId = 5007804, kDays = 7;
inline constexpr int kStages = 5;        // a player who has climbed them all stands on the cake's top
inline constexpr int kPodiumStage = 6;   // and is one of the three best in the room
inline constexpr int kRankLevel = 7;     // the cake level of a player in the ranking
inline constexpr double kRankEntry = 60; // cream tokens that a place in the ranking needs
inline constexpr double kTokensPerDollar = 100;
inline constexpr int kFrame = 13; // the avatar frame that a bubble may carry

/// The sum of the first `count` increments.
inline double cumulative(const Value& increments, int64_t count)
{
    double sum = 0;
    for (int64_t i = 1; i <= std::min<int64_t>(count, static_cast<int64_t>(increments.length())); ++i)
        sum += increments[static_cast<int>(i)].number();
    return sum;
}

/// The stage on which so many cream tokens stand, 0 to 5.
inline int stageOf(const Value& token1_target, double tokens)
{
    for (int stage = 0; stage < kStages; ++stage) {
        double target = cumulative(token1_target, stage + 1);
        if (target <= 0 || target > tokens) return stage;
    }
    return kStages;
}

/// Cream tokens that a spin at this bet is worth.
inline double tokensOf(double betInDollars)
{
    return std::max(1.0, std::floor(betInDollars * kTokensPerDollar + 1e-6));
}

/// What the bubbles of a bet may hold beside cream.
struct BetTier {
    double maxBet; // in cream tokens a spin
    int randomMin, randomMax;
    std::array<const char*, 5> randomPool; // "" for none
};
inline constexpr BetTier kBetTiers[] = {
    {0.2, 1, 1, {"coins", "chips", "", "", ""}},
    {1, 1, 1, {"coins", "chips", "card_normal", "", ""}},
    {3, 1, 2, {"coins", "chips", "card_normal", "", ""}},
    {5, 1, 2, {"coins", "chips", "card_normal", "card_golden", ""}},
    {10, 1, 2, {"coins", "chips", "card_normal", "card_golden", ""}},
    {20, 2, 3, {"coins", "chips", "card_normal", "card_golden", ""}},
    {std::numeric_limits<double>::infinity(),
     2,
     3,
     {"coins", "chips", "card_normal", "card_golden", "achievementToken"}},
};

inline const BetTier& tierOf(double betInDollars)
{
    return *std::ranges::find_if(
        kBetTiers, [&](const BetTier& tier) { return betInDollars * kTokensPerDollar <= tier.maxBet; });
}

/// The dollars above which a bet's bubbles hold more than those of this tier; 0 when none do.
inline double betForMore(const BetTier& than)
{
    for (const BetTier* tier = &than; tier + 1 != std::end(kBetTiers); ++tier)
        if (tier[1].randomMax > than.randomMax || tier[1].randomPool != than.randomPool)
            return tier->maxBet / kTokensPerDollar;
    return 0;
}

} // namespace CakeClimbRules
