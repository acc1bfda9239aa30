#pragma once

#include "engine/core/Geometry.h"

/// The measures of the brick-mining game's screens, in points.
namespace LaborActConfig {

inline constexpr Size kBrick{96, 98};

/// What flies and bursts above the wall, from back to front.
struct E_ELEMENT_ZORDER {
    static constexpr int BRICK_REWARD = 1, BRICK_CRASH = BRICK_REWARD + 1, TOOL = 3;
};

/// The challenge's list, from its first level upwards.
inline constexpr struct {
    Vec2 unitInitPos{0, -14};
    float unitDelatY = 101, bottomHeight = 62, topHeight = 110;
} ChallengePosInfo;

} // namespace LaborActConfig
