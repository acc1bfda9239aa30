#pragma once

#include <cstdint>

namespace BetRules {

/// A bet that is proposed can be paid so many times, if any of the list can.
inline constexpr double kLeastSpins = 100;

inline constexpr double kSmallBet = 10000;

/// Experienced players are not offered the smallest bet of the list, `first`, when it is that small and they
/// can pay the next. Theme 12002 offers all bets.
inline bool isSmallBetHidden(int64_t level, int64_t theme, double coins, double first, double next)
{
    constexpr int64_t kExperienced = 30, kThemeWithAllBets = 12002;
    return level >= kExperienced && theme != kThemeWithAllBets && first <= kSmallBet && coins >= next;
}

} // namespace BetRules
