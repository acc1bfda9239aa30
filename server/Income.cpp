/*
 * Adds a payout, divided by the player's usual bet, to the feature's running total.
 */
#include "server/Income.h"

#include "server/Levels.h"

void Income::note(const Player& player, std::string_view feature, double coins)
{
    if (coins == 0) return;
    Value table = player.of(kTable);
    table.set(feature, table[feature].number() + coins / Levels::defaultBet(player));
}
