#pragma once

#include <cmath>

/// What a prize or pack of so many dollars (`cash`) holds in coins. The player's level says how many coins
/// are a dollar (`one_dollar_coins`), and a wheel or the VIP level may multiply them.
inline double cashCoins(double cash, double perDollar, double multiplier = 1)
{
    return std::round(cash * perDollar * multiplier);
}
