#pragma once

#include "src/Event/EventNames.h"

/// Beside START_ADD_PROGRESS and GUIDE_PROGRESS ({callback}) and UPDATE_EXTRA_ITEM, which the slot framework
/// pushes.
namespace EVENTNAMES::CHALLENGE {

/// A token record was queued.
inline constexpr const char* ON_GET_TOKEN = "CHALLENGE.ON_GET_TOKEN";
/// The crown of a big win begins to show at the footer.
inline constexpr const char* START_SHOW_TOKEN = "CHALLENGE.START_SHOW_TOKEN";
/// {token_world_pos: {x, y}, spine_parent: a Node}, both optional: the crown is to fly into the header.
inline constexpr const char* START_COLLECT = "CHALLENGE.START_COLLECT";
/// The extra prize's end or freeze has changed.
inline constexpr const char* UPDATE_EXTRA_TS = "CHALLENGE.UPDATE_EXTRA_TS";
/// The data is the board's scroll time in seconds.
inline constexpr const char* SHOW_BOARD = "CHALLENGE.SHOW_BOARD";
/// {state}
inline constexpr const char* SHOW_MASK_NODE = "CHALLENGE.SHOW_MASK_NODE";
inline constexpr const char* GUIDE_END = "CHALLENGE.GUIDE_END";
inline constexpr const char* POP_ENDLESS_TIP = "CHALLENGE.POP_ENDLESS_TIP";
/// Prizes have grown with the player's level.
inline constexpr const char* REFRESH_ALL = "CHALLENGE.REFRESH_ALL";
inline constexpr const char* UNLOCK_MP_CHALLENGE_BUFF = "CHALLENGE.UNLOCK_MP_CHALLENGE_BUFF";

} // namespace EVENTNAMES::CHALLENGE

namespace EVENTNAMES::QUEST {
/// A spin without crowns has left the player with skip cards.
inline constexpr const char* SKIP_SUCCESS = "QUEST.SKIP_SUCCESS";
} // namespace EVENTNAMES::QUEST
