#pragma once

#include "engine/core/Value.h"
#include "rules/TotemDeal2025/TotemDealBoard.h"

#include <array>

/// Timing and geometry of the totem deal's reveal, in seconds and points.
namespace TotemDealActConfig {

inline constexpr struct {
    float cellWidth = 130, cellHeight = 115, betweenReelWidth = 3;
} SpinBoardConfig;

/// Of a step on the board. A reel's own motion is that of a BaseReel.
inline constexpr struct {
    double rotateTime = 1;
    double stopDelay = 12 / 60.0;      // from one column to the next
    double quickStopDelay = 0.2;       // the same after a tap
    double extraReelTime = 120 / 60.0; // for the column where a totem lands
} SpinConfig;

inline constexpr struct {
    /// The board's heights with four to eight rows. It stands on `boardInitPositionY` and grows upwards, and
    /// the shrine with it.
    std::array<float, 5> boardSizeList{470, 588, 706, 824, 943};
    float boardInitPositionY = -335, shrineInitPositionY = 271;
    float maxLevelPositionYOffset = -40;
    float maxLevelScale = 0.92f; // below the buttons in the corners
} BoardConfig;

/// Data of BaseWheelExtend.
inline Value wheelConfig()
{
    return {{"speedUpTime", 1},        {"rotateTime", 2},       {"maxSpeed", 540},
            {"speedDownTime", 3},      {"downBounceTime", 0.5}, {"direction", 1},
            {"enableFakeMiss", true},  {"fakeMissAngle", 30},   {"fakeMissBounceTime", 1},
            {"fakeMissDelayTime", 0.7}};
}

} // namespace TotemDealActConfig

namespace EVENTNAMES::TOTEM_DEAL_2025 {
/// The deal's state or its entry in the inbox has come with a reply to a collect.
inline constexpr const char* ON_COLLECT_ACTIVITY = "TOTEM_DEAL_2025.ON_COLLECT_ACTIVITY";
} // namespace EVENTNAMES::TOTEM_DEAL_2025
