#pragma once

/// The commands that a slot theme sends to the game server.
namespace SlotCommands {

inline constexpr const char* ENTER_THEME = "enter_theme";
inline constexpr const char* OUT_OF_THEME = "out_of_theme";
inline constexpr const char* BATCH_SPIN = "batch_spin";
inline constexpr const char* COLLECT_COINS = "collect_coins";
/// For testers only.
inline constexpr const char* THEME_CHEAT = "theme_cheat";

} // namespace SlotCommands
