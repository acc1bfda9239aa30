#pragma once

#include "server/Command.h"

/// The boosters of a player's first purchase.
namespace Boosters {

/// For each purchase that has been paid. The first one gets the mark that lets the client start the boosters.
void onPurchase(Call& call, const Value& reply);
/// The factor on the experience of a spin.
double experienceRate(Call& call);

} // namespace Boosters
