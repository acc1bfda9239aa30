#pragma once

#include "src/Ports/Port.h"

/// The coin pusher event.
namespace Ports::CoinPusher {

/// The event runs, and the player left its scene in order to begin a new round.
inline const Port<bool()> wantsNewRound{};
/// Opens its scene for that round.
inline const Port<void()> beginNewRound{};
/// True while the game's own scene runs.
inline const Port<bool()> isInXmasScene{};

} // namespace Ports::CoinPusher
