#pragma once

#include "server/Command.h"

/// While the chooser runs, the player has one of the games that it offers.
namespace ChooseMiniGame {

/// The game is offered and not chosen. Call::activity then answers as if it did not run.
bool isLeftOut(const Player& player, int id);
/// A round of the game is over. If it is the chosen one, the player now chooses again.
void finishRound(Call& call, int id);

} // namespace ChooseMiniGame
