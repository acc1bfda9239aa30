#pragma once

#include <string_view>

/// The keys of the code guessing.
namespace CodeKeypad {

/// A symbol's place in the alphabet, from 1, is its number. The server speaks in symbols, the screens in
/// numbers.
inline constexpr std::string_view NumberCharMap = "0123456789ABCDEHIJKL";

/// Keys lie in rows from the top left, in the order of their numbers.
inline constexpr int kKeysInRow = 5;

/// The state's `map`.
enum KeyMark { kUntried, kCold, kWarm, kRight };

} // namespace CodeKeypad
