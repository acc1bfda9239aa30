#pragma once

#include "src/Ports/Port.h"

/// What a player is offered who cannot pay the bet.
namespace Ports::OutOfCoins {

inline const Port<void(double minBet)> outOfCoins{};

} // namespace Ports::OutOfCoins
