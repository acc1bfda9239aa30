#pragma once

#include <string>

/// The coins of both sides of a match, in about five characters.
namespace MatchCoins {

std::string formatMatchCoinsPlayer(double coins);
/// Keeps the unit of the player's text, so that the two can be compared: 1,099K beside 999K.
std::string formatMatchCoinsRobot(double coins, const std::string& playerText);

} // namespace MatchCoins
