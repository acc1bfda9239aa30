#pragma once

#include "server/Player.h"

/// Keeps, for each player, what every feature has paid so far. The figures are in usual bets of the level at
/// that moment, so that they can be compared.
namespace Income {

/// A table of bets by the feature's folder below server/commands/. That of "Slots" is what the reels have
/// paid less what was staked.
constexpr const char* kTable = "income";

void note(const Player& player, std::string_view feature, double coins);

} // namespace Income
