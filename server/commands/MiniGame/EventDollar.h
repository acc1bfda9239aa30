#pragma once

#include "server/Levels.h"

/// The coins that an event counts as a dollar of a bet. The player's dollar is worth more than any bet, so
/// this one is smaller: the usual bet is half of it, and the one below still earns tokens.
inline double eventDollarCoins(const Player& player)
{
    return 2 * Levels::defaultBet(player);
}
