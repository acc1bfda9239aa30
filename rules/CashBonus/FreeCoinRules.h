#pragma once

#include <algorithm>
#include <cmath>

/// The figures of free coins that the client shows and the server pays by.
namespace FreeCoinRules {

/// What a player gets whose spins have left him less than so much and less than his bet, both in dollars
/// (see PrizeDataGenerator).
inline constexpr double kRescueCash = 0.2, kPoorCash = 0.1;

inline constexpr int kWheelSectors = 10;
/// The wheel's winning sectors: one for each tenth of the minimum bet that the coins have begun, 1 to 9.
inline int greenSectors(double coins, double minBet)
{
    double tenths = std::floor((1000 * coins + 99 * minBet) / (100 * minBet)); // whole numbers keep it exact
    return tenths > 1 ? static_cast<int>(std::min(tenths, kWheelSectors - 1.0)) : 1;
}

/// The factor on the time bonus while a VIP boost runs.
inline double vipMultiplier(int vipLevel)
{
    constexpr double kByLevel[] = {1.2, 1.5, 2, 2.5, 3, 3.5, 4, 5};
    return vipLevel >= 1 && vipLevel <= 8 ? kByLevel[vipLevel - 1] : 1;
}

} // namespace FreeCoinRules
