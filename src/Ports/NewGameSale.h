#pragma once

#include "src/Ports/Port.h"

/// The sale for a slot theme.
namespace Ports::NewGameSale {

/// Its icon in the theme: 1 shown, 0 slid out, -1 when there is none.
inline const Port<int()> getIconState{-1};

} // namespace Ports::NewGameSale
