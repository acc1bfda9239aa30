#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>

/// The arithmetic of the challenge ladder, which client and server share.
namespace ChallengeRules {

/// What earns crowns: the `type` of a ladder's `mission`.
inline constexpr int kLevelUpMission = 100, kBigWinMission = 101, kSpinMission = 102;

inline constexpr int kUnlockLevel = 70;
/// The last seconds of a round, in which nothing is earned.
inline constexpr int kSettleSeconds = 300;
/// The player's levels at which the star guide pays a prize. Guides end after the last of them.
inline constexpr int guideRewardLevel[] = {2, 3, 5, 7, 10, 13, 16, 20};
inline constexpr int kLastGuideLevel = guideRewardLevel[std::size(guideRewardLevel) - 1];

inline int maxTokens(int missionType)
{
    return missionType == kBigWinMission || missionType == kSpinMission ? 1000 : 500;
}

/// The crowns for a bet of so many `units`, which is the bet divided by the ladder's `system_mul_1m`.
inline int tokensFor(int missionType, double units, bool isOldMath = false)
{
    if (missionType != kBigWinMission && missionType != kSpinMission) return 0;
    if (!(units > 0)) return 0;
    double tokens =
        std::floor(std::min(units, 10.0) / 0.02) + std::floor((std::clamp(units, 10.0, 800.0) - 10) / 1.58);
    if (missionType == kBigWinMission && !isOldMath) tokens *= 4;
    return std::min(static_cast<int>(tokens), maxTokens(missionType));
}

/// How long a ladder level's extra prize can be won; 0 outside the table.
inline int extraPrizeSeconds(int missionType, int64_t difficulty, int64_t level)
{
    // Minutes, by difficulty and level.
    // clang-format off
    static constexpr int extraPrizeTime[7][30] = {
        {60, 3, 4, 4, 5, 6, 3, 5, 6, 8, 10, 10, 8, 10, 15, 25, 30, 40, 25, 40, 50, 15, 25, 25, 35, 45, 45, 50, 55, 60},
        {60, 3, 3, 4, 5, 6, 3, 5, 7, 10, 10, 15, 8, 10, 15, 20, 10, 20, 25, 30, 25, 35, 45, 45, 35, 40, 45, 50, 50, 55},
        {60, 3, 4, 6, 8, 10, 4, 6, 9, 10, 15, 20, 8, 10, 15, 20, 15, 25, 25, 25, 35, 35, 40, 45, 30, 40, 40, 45, 50, 55},
        {60, 4, 6, 8, 10, 10, 5, 8, 10, 15, 10, 15, 8, 10, 15, 10, 15, 20, 20, 30, 30, 40, 40, 45, 30, 35, 40, 45, 45, 50},
        {60, 5, 7, 9, 8, 10, 4, 7, 9, 10, 10, 20, 10, 20, 20, 25, 30, 35, 20, 30, 30, 35, 40, 40, 25, 30, 35, 40, 40, 45},
        {60, 5, 6, 6, 9, 10, 9, 10, 15, 15, 25, 25, 10, 20, 20, 25, 30, 35, 15, 20, 25, 35, 35, 40, 20, 25, 30, 35, 40, 45},
        {60, 6, 8, 10, 15, 20, 8, 10, 15, 20, 25, 30, 10, 15, 20, 25, 30, 30, 15, 20, 25, 30, 35, 35, 15, 25, 25, 30, 35, 40},
    };
    // clang-format on
    if (difficulty < 1 || difficulty > std::ssize(extraPrizeTime)) return 0;
    if (level < 1 || level > std::ssize(extraPrizeTime[0])) return 0;
    return extraPrizeTime[difficulty - 1][level - 1] * 60 * (missionType == kBigWinMission ? 2 : 1);
}

} // namespace ChallengeRules
