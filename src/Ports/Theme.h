#pragma once

#include "src/Ports/Port.h"

/// The way into the slot theme that is played.
namespace Ports::Theme {

/// Where the player entered from; null outside of themes.
inline const Port<Value()> enterFrom{};
/// The theme is played in the room with high bets.
inline const Port<bool()> isLounge{};

} // namespace Ports::Theme
