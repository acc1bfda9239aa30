#pragma once

#include "server/Command.h"

/// What other features' commands may ask of the slot themes.
namespace Slots {

/// The smallest bet that is open to the player.
double minBet(const Player& player);
/// Whether the coins pay the bet that was played last, or that the theme has proposed since.
bool canPayBet(const Player& player);
/// Whether the player is in a theme where no free games or bonus game wait.
bool canSpin(const Player& player);
/// Books a spin at the smallest bet without a stake, and returns it as an element of the list of
/// "batch_spin". It never starts a feature, which a client that missed the reply would not know of. Needs
/// canSpin().
Value giftSpin(Call& call);

} // namespace Slots
