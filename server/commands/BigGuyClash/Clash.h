#pragma once

#include "rules/BigGuyClash/ClashRules.h"
#include "server/Command.h"

/// The rounds of the clash. A player's round is `player.of("clash")`, which is also the client's block; it is
/// empty between rounds.
namespace Clash {

inline constexpr int kSwitch = 9010; // in the calendar

/// Starts a round for the player against a new opponent. Tools start one that has fewer seconds left.
void begin(Player& player, Random& random, int64_t now, int64_t seconds = ClashRules::kRoundTime);

} // namespace Clash
