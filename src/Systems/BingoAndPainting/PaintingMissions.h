#pragma once

#include <string>

/// What the board's missions are called and look like, by the deed that they count.
namespace PaintingMissions {

/// "Spins", short enough to stand above a column of tiles.
std::string nameOf(const std::string& deed);
/// "Spin the reels 300 times"
std::string textOf(const std::string& deed, double target);
std::string pictureOf(const std::string& deed);

} // namespace PaintingMissions
