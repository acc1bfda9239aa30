#pragma once

#include "server/Command.h"

/// Zezu Rerez: each week names some slot themes, whose features get better while a player's VIP boost runs.
namespace ZezuRerez {

/// Whether features that the player wins in this theme now are played with the booster.
bool isOn(const Call& call, int64_t theme);

} // namespace ZezuRerez
