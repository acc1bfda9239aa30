#pragma once

#include "rules/EggsPickGame/EggBoard.h"

#include <array>

/// The measures of the egg hunt's screen, in points.
namespace EggsPickGameConfig {

inline constexpr struct {
    std::array<float, 5> pos_y{247, 127, 0, -122, -252};
    float dx = 96;
    float eggRewardDy = 50; // from an egg up to what it has won
} EggsConfig;

/// For each slot, the degrees that it lies clockwise from the wheel's top.
inline constexpr std::array<double, EggBoard::kWheelSlots> rotate_angle{
    -0.5, 23.5, 48, 72.5, 96, 119.5, 143.5, 166.5, 190, 213.5, 237.5, 261.5, 285.5, 310, 335};

} // namespace EggsPickGameConfig
