#pragma once

#include "server/Command.h"

/// The boosters of a player's first purchase.
namespace Boosters {

/// The factor on the experience of a spin.
double experienceRate(Call& call);

} // namespace Boosters
