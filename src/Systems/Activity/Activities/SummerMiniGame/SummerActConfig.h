#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// How the beach dice game shows what the player finds.
namespace SummerActConfig {

/// By a find's kind: its picture, the sum of the free games that it adds to, and what a chance card with it
/// says.
struct Find {
    std::string_view kind, picture, field;
    const char* sentence = "";
};
inline constexpr Find kFinds[] = {
    {"win", "coins.png", "", "A pearl! Coins worth {} find(s)."},
    {"delta_fg_num", "games.png", "games", "Turtles bring free games for your party: +{}!"},
    {"delta_board", "surfboard.png", "board", "A surfboard! Rows for your party: +{}!"},
    {"delta_wild", "wild.png", "wild", "The water cannon fires! Wilds for your party: +{}!"},
    {"catalog", "camera.png", "", "Smile! A new photo for your album."},
    {"wheel", "wheel.png", ""},
    {"chance", "bottle.png", ""},
    {"booster", "challenge_token.png", "", "For 15 minutes, spins earn twice the dice!"},
    {"whirlpool", "whirlpool.png", "", "A whirlpool takes you to the wheel!"},
    {"choice", "wave.png", "", "Ride the wave! Choose one of your next rolls."},
};
/// Null for a cell without a find.
inline const Find* findOf(std::string_view kind)
{
    for (const Find& find : kFinds)
        if (find.kind == kind) return &find;
    return nullptr;
}

/// How the wheel turns; data of BaseWheelExtend.
inline Value WheelConfig()
{
    return {{"itemCount", 8},     {"delayBeforeSpin", 0},  {"upBounce", 0},   {"upBounceTime", 0},
            {"speedUpTime", 1},   {"rotateTime", 1},       {"maxSpeed", 750}, {"downBounce", 0},
            {"speedDownTime", 3}, {"downBounceTime", 0.5}, {"direction", 1},  {"endAngle", 0}};
}

} // namespace SummerActConfig
