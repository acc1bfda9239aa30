#pragma once

#include "engine/core/Value.h"

/// The boards of the board jump, for client and server. Cells are numbered from 1 along a path that begins at
/// the lower left and turns at each end of a row.
namespace RuriZavudeConfig {

inline constexpr int kColumns = 6, kCellsOfLevel[] = {60, 78, 96, 114, 132, 150};
inline constexpr int kWheelSegments = 6;
inline constexpr int kHats = 4;

/// On the map, in points.
inline constexpr float gird_width = 100, gird_height = 96, spaceX = 18, spaceY = 16;

inline Value WheelConfig()
{
    return {{"speedUpTime", 0.25}, {"rotateTime", 0.5},     {"maxSpeed", 60 * 25},
            {"downBounce", 10},    {"speedDownTime", 0.25}, {"downBounceTime", 0.1}};
}

} // namespace RuriZavudeConfig
