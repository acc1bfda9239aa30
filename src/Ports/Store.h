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
/// Which everyday deal is offered; 0 for none.
inline const Port<int()> getDealState{};
inline const Port<bool()> isCrazyDeal{};

} // namespace Ports::Store
