#pragma once

#include "server/Player.h"

/// What levels bring: larger bets, and a reward for each.
namespace Levels {

/// The experience at which the next level begins.
double next(const Player& player);
/// The bets that a player may choose from, and the higher ones of the lounge.
Value bets(const Player& player);
Value highBets(const Player& player);
/// The usual one, which themes propose.
double defaultBet(const Player& player);
/// What a dollar of a prize is worth. It grows with the bets.
double oneDollarCoins(const Player& player);
/// The levels at which it does.
Value whereDollarGrows();
/// Gives a new player this level, without the rewards of those below.
void startAt(Player& player, int64_t level);
/// All bets that there are, also the lounge's.
Value allBets();

/// Counts a stake towards the next level by its share of the usual bet, times `boost`. When the level is
/// reached, the reply gets `levelup`, and the player the reward.
void addStake(Player& player, double stake, double boost, const Value& reply);

} // namespace Levels
