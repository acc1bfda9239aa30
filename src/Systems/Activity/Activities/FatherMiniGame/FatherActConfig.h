#pragma once

#include "engine/core/Geometry.h"

#include <string_view>
#include <utility>
#include <vector>

/// The code guessing's keypad, for client and server.
namespace FatherActConfig {

/// A symbol's place in the alphabet, from 1, is its number. The server speaks in symbols, the screens in
/// numbers.
inline constexpr std::string_view NumberCharMap = "0123456789ABCDEHIJKL";

/// Keys lie in rows from the top left, in the order of their numbers.
inline constexpr int kKeysInRow = 5;

/// The levels' names, and their outlines.
inline std::vector<std::pair<Color, Color>> ChooseLevelTitleColor()
{
    return {{Color::hex(0xFFE08A), Color::hex(0x5A2E0A)},
            {Color::hex(0xA8FFB0), Color::hex(0x0C4A2A)},
            {Color::hex(0x9ADCFF), Color::hex(0x123A6A)},
            {Color::hex(0xFFB8E0), Color::hex(0x5A1450)}};
}

/// The state's `map`.
enum KeyMark { kUntried, kCold, kWarm, kRight };

} // namespace FatherActConfig
