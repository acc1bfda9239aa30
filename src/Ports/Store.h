#pragma once

#include "src/Ports/Port.h"

/// The store and its offers.
namespace Ports::Store {

inline const Port<void()> openStore{};
inline const Port<void()> openDeals{};
/// The amount of the store's daily free coins.
inline const Port<double()> getFreeCoins{};
/// From this level on, the store's packs hold more coins.
inline const Port<bool(int level)> isMulChangeLevel{};

} // namespace Ports::Store
