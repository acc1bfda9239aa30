#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "rules/LuckyCloverMiniGame/CloverBoard.h"
#include "src/Systems/Activity/Boards/RollMotion.h"

#include <algorithm>
#include <vector>

/// How the clover event's board shows its reels and what they bring.
namespace LuckyCloverActConfig {

/// In points and seconds.
inline constexpr struct {
    int rows = 4, columns = 5;
    Size cellSize{130, 112};
} SpinBoardConfig;

inline constexpr struct {
    RollMotion motion{.speedUpTime = 10 / 60.0,
                      .maxSpeed = -40 * 60,
                      .speedDownTime = 25 / 60.0,
                      .downBounce = 110 / 12.0,
                      .downBounceTime = 5 / 60.0};
    double rotateTime = 1, stopDelay = 12 / 60.0;
} SpinConfig;

inline Value WheelConfig()
{
    return {{"speedUpTime", 1},   {"rotateTime", 1},       {"maxSpeed", 30 * 25},
            {"speedDownTime", 3}, {"downBounceTime", 0.5}, {"direction", 1}};
}

/// The keys that pass while a reel rolls.
inline const std::vector<int>& bonusReel()
{
    static const std::vector<int> strip = {1, 0, 260000, 0, 0, 0,       0, 6, 0, 1, 0, 8, 0, 7, 0,
                                           0, 0, 0,      5, 0, 4800000, 0, 0, 0, 0, 3, 0, 4, 0};
    return strip;
}

/// Of a find: its picture, and what a chance card with it says.
struct Look {
    std::string_view kind, picture;
    const char* sentence = "";
};
inline constexpr Look kLooks[] = {
    {"win", "coins.png", "Coins worth {} spin(s)!"},
    {"clover", "clover.png", "{} clover(s) for you!"},
    {"pot_1", "coin_1.png"},
    {"pot_2", "coin_2.png"},
    {"pot_3", "coin_3.png"},
    {"pots", "pots.png", "A coin for each of your pots!"},
    {"booster", "booster.png", "For {} second(s), pots and clovers from spins count double!"},
    {"wheel", "wheel.png"},
    {"card", "card.png"},
    {"album", "album.png"},
};
inline const Look& lookOf(std::string_view kind)
{
    return *std::ranges::find(kLooks, kind, &Look::kind);
}
/// Null for an empty cell.
inline const Look* lookOf(int key)
{
    auto symbol = std::ranges::find(CloverBoard::kSymbols, key, &CloverBoard::Symbol::key);
    return symbol == std::end(CloverBoard::kSymbols) ? nullptr : &lookOf(symbol->find.kind);
}

} // namespace LuckyCloverActConfig
