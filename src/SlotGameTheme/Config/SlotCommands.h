#pragma once

#include "engine/core/Value.h"

/// The commands that a slot theme sends to the game server.
namespace SlotCommands {

inline constexpr const char* ENTER_THEME = "enter_theme";
inline constexpr const char* OUT_OF_THEME = "out_of_theme";
inline constexpr const char* BATCH_SPIN = "batch_spin";
inline constexpr const char* COLLECT_COINS = "collect_coins";
/// For testers only.
inline constexpr const char* THEME_CHEAT = "theme_cheat";

/// Whether the server did not carry out an `enter_theme` or `collect_coins` request.
inline bool isRefusal(const Value& reply)
{
    return reply["error"] || reply.empty();
}

} // namespace SlotCommands
