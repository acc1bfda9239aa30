#pragma once

#include "engine/core/Value.h"

#include <array>
#include <vector>

/// The figures of the clash and how its pot is shared. The client shows what the server settles with them.
namespace ClashRules {

inline constexpr int kUnlockLevel = 200;
inline constexpr int kRoundTime = 1800;       // seconds
inline constexpr double kExchangeRate = 0.01; // cash for a crown
inline constexpr double kQualifying = 10;     // fewer bananas get no share
/// For a win, a big win and a huge win, at the single multiplier.
inline constexpr std::array<int, 3> kWinBanana = {1, 10, 25};

/// Of a clash block: the bananas that fill each jar, and the pot that each jar holds.
std::vector<double> targetList(const Value& block);
std::vector<double> crownList(const Value& block);
/// The highest jar that so many bananas fill, from 1; 0 for none.
int jarOf(const Value& block, double bananas);

struct Shares {
    double player = 0, opponent = 0; // crowns
};
/// The leader gets half of the pot, and the other half is shared by bananas. Nobody gets anything when
/// neither qualifies.
Shares share(const Value& block, double opponentBananas, bool playerLeads);

struct Result {
    bool hasWon = false;
    double prize = 0; // the player's crowns
};
/// With equal bananas, the side that had them first wins.
Result settle(const Value& block, double opponentBananas);

} // namespace ClashRules
