#pragma once

namespace EVENTNAMES::FISHING_FRENZY {
/// A shot's reply has come, or one with a chest.
inline constexpr const char* FISHING_FRENZY_CAPTURE = "FISHING_FRENZY.FISHING_FRENZY_CAPTURE";
inline constexpr const char* COLLECT_SET_REWARD = "FISHING_FRENZY.COLLECT_SET_REWARD";
/// Shots go on, but all levels are finished.
inline constexpr const char* ROUND_FINISHED = "FISHING_FRENZY.ROUND_FINISHED";
inline constexpr const char* FISHING_FRENZY_FREEZE = "FISHING_FRENZY.FISHING_FRENZY_FREEZE";
/// The store still has the chest.
inline constexpr const char* COLLECT_PICK_CHEST = "FISHING_FRENZY.COLLECT_PICK_CHEST";
inline constexpr const char* COLLECT_PASS = "FISHING_FRENZY.COLLECT_PASS";
inline constexpr const char* RESET_GAME = "FISHING_FRENZY.RESET_GAME";
/// {state}
inline constexpr const char* ENABLE_DOUBLE_BOOSTER = "FISHING_FRENZY.ENABLE_DOUBLE_BOOSTER";
inline constexpr const char* UPDATE_CATA_RED_POINT = "FISHING_FRENZY.UPDATE_CATA_RED_POINT";
} // namespace EVENTNAMES::FISHING_FRENZY
