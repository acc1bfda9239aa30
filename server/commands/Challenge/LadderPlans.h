#pragma once

#include "server/Player.h"

/// What the ladders ask for and pay. Each function returns the block of a ladder at its first level.
namespace LadderPlans {

/// A new player's first ladder: each of his level-ups is a star.
Value starGuide(const Player& player, int64_t now);
/// A short ladder for big wins, which follows it.
Value bombGuide(const Player& player, int64_t now);

/// Rounds last two days. Each has one type of mission, and most have extra prizes.
struct Round {
    int64_t start, end;
    int missionType;
    bool hasExtraPrizes;
};
Round roundAt(int64_t time);
Value ordinary(const Player& player, const Round& round);

/// The seconds that a ladder lasts at most.
int64_t longestOf(const Value& block);

/// Sets the bets that count. The player's usual one earns 500 crowns a time, or 1,000 for a big win, and
/// lower ones fewer, down to about a quarter of it.
void setBets(const Player& player, const Value& block);

/// The crowns that a level of this ladder needs.
int64_t targetOf(const Value& block, int64_t level);
Value extraPrizeOf(int64_t level);

} // namespace LadderPlans
