#pragma once

#include <string>

/// What the board's missions are called and look like, by the deed that they count.
namespace PaintingMissions {

/// "Spin the reels 300 times"
std::string textOf(const std::string& deed, double target);
std::string pictureOf(const std::string& deed);

} // namespace PaintingMissions
