#pragma once

/// Application events of Grimvale on the older base.
namespace grimvale::THEME_EVENT {

inline constexpr const char* DEAL_RESUME_DATA = "THEME12002.DEAL_RESUME_DATA"; // the server's reply
inline constexpr const char* ADJUST_THEME_SHOW = "THEME12002.ADJUST_THEME_SHOW";
/// `pType`: "Normal" or "FreeSpin"; `fromTrans` after free games; `otherData` with the `fgType` of those that
/// run.
inline constexpr const char* CHANGE_SPIN_BOARD = "THEME12002.CHANGE_SPIN_BOARD";
inline constexpr const char* HIDE_FREE_NODE = "THEME12002.HIDE_FREE_NODE";
/// Anybody may push it: reels, header and footer tremble for `time` seconds; with `no_header_footer` only the
/// reels.
inline constexpr const char* PLAY_TREMBLE = "THEME12002.PLAY_TREMBLE";

} // namespace grimvale::THEME_EVENT
