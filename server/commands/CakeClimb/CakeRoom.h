#pragma once

#include "server/Command.h"

/// The players who climb the same cake on one day: the player, and rivals whom the server plays.
namespace CakeRoom {

/// A new cake for the state's present day.
void open(Call& call, const Value& state);
/// {leader_board, focus}, as of PassRanking::standings(); the focus has the player's `total_token1`.
Value standings(Call& call, const Value& state);
/// Brings the state's `stage` in line with its cream tokens and the rivals. Returns the player's place.
int64_t updateStage(Call& call, const Value& state);

} // namespace CakeRoom
