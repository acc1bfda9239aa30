#pragma once

#include "src/Event/EventNames.h"

/// Events of the holiday passes and the long passes. One whose data has an `id` concerns that pass alone.
namespace EVENTNAMES::ACTIVITY_B {

/// Rewards have been collected, and the pass's state is up to date: {id}.
inline constexpr const char* COLLECT_PASS = "ACTIVITY_B.COLLECT_PASS";
/// A paid track has been bought: {id}.
inline constexpr const char* BUY_PASS = "ACTIVITY_B.BUY_PASS";
/// Has the pass ask for its leaderboard: {id, isOperateUser}.
inline constexpr const char* SEND_REFRESH_RANK = "ACTIVITY_B.SEND_REFRESH_RANK";
/// A leaderboard has come: {id, leader_board, focus}. A server need not say whose it is.
inline constexpr const char* REFRESH_RANK = "ACTIVITY_B.REFRESH_RANK";
/// The player has seen the leaderboard.
inline constexpr const char* REFRESH_SIDEBAR_RED = "ACTIVITY_B.REFRESH_SIDEBAR_RED";

} // namespace EVENTNAMES::ACTIVITY_B
