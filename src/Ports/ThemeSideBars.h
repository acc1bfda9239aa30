#pragma once

#include "src/Ports/Port.h"

/// A theme's own side bars. States: 1 shown, 0 hidden, -1 when there is none.
namespace Ports::ThemeSideBars {

inline const Port<int()> getNewGameSaleState{-1};

} // namespace Ports::ThemeSideBars
