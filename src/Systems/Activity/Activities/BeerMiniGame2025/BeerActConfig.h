#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "src/Systems/Activity/Boards/RollMotion.h"

/// The measures of the bingo game's screens, in points and seconds.
namespace BeerActConfig {

inline constexpr struct {
    Size cellSize{116, 110};
} SpinBoardConfig;

inline constexpr struct {
    RollMotion motion{.speedUpTime = 10 / 60.0,
                      .maxSpeed = -30 * 60,
                      .speedDownTime = 25 / 60.0,
                      .downBounce = 110 / 12.0,
                      .downBounceTime = 5 / 60.0};
    double rotateTime = 1, stopDelay = 12 / 60.0;
    double extraReelTime = 2; // for a reel that is held back for suspense
    double spinMinCD = 0.2, autoSpeedDownTime = 40 / 60.0, autoStopDelay = 0.2;
} SpinConfig;

inline constexpr struct {
    Size unitSize{112, 102};
    float unitPosX[5] = {-242, -121, 0, 121, 242}, unitPosY[5] = {215, 107, 0, -107, -215};
} BoardUnitConfig;

/// By column.
inline constexpr struct {
    Color color[5] = {{160, 0, 0}, {155, 40, 0}, {20, 100, 0}, {0, 80, 200}, {140, 0, 150}};
} ColorUnitConfig;

inline Value WheelConfig()
{
    return {{"speedUpTime", 1},   {"rotateTime", 1},       {"maxSpeed", 30 * 25},
            {"speedDownTime", 3}, {"downBounceTime", 0.5}, {"direction", 1}};
}

/// The challenge's list, from its first level upwards.
inline constexpr struct {
    Vec2 unitInitPos{0, -9};
    float unitDelatY = 113, bottomHeight = 66, topHeight = 110;
} ChallengePosInfo;

} // namespace BeerActConfig
