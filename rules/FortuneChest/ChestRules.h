#pragma once

#include "rules/Slots/WinTiers.h"

/// The fortune chest that a huge win brings, for client and server.
namespace ChestRules {

/// Won in one spin, so many bets are a step of the chest's quality.
inline constexpr int kBetsPerStep = static_cast<int>(WinTiers::kHuge);
inline constexpr int kBestQuality = 6;
/// What the chest holds for each step: bets in coins, and chips.
inline constexpr int kBets = 2, kChips = 20;

/// What the wheel of an opened chest multiplies its contents by. Its sectors in this order, clockwise from
/// the top, are also those that a player's chests get in turn.
inline constexpr double kPowerUps[] = {2, 1.5, 2, 1.5, 2, 1.5, 3, 1.5};

} // namespace ChestRules
