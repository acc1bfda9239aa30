#pragma once

#include "engine/core/Value.h"

/// The measures of the board jump's screen.
namespace RuriZavudeConfig {

/// On the map, in points.
inline constexpr float gird_width = 100, gird_height = 96, spaceX = 18, spaceY = 16;

inline Value WheelConfig()
{
    return {{"speedUpTime", 0.25}, {"rotateTime", 0.5},     {"maxSpeed", 60 * 25},
            {"downBounce", 10},    {"speedDownTime", 0.25}, {"downBounceTime", 0.1}};
}

} // namespace RuriZavudeConfig
