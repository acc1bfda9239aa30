#pragma once

#include "src/Ports/Port.h"

/// The store and its offers.
namespace Ports::Store {

inline const Port<void()> openStore{};
inline const Port<void()> openDeals{};
/// From this level on, the store's packs hold more coins.
inline const Port<bool(int level)> isMulChangeLevel{};

} // namespace Ports::Store
