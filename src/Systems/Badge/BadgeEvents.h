#pragma once

namespace EVENTNAMES::BADGE {
inline constexpr const char* GET_BADGE_BASE_STATUS = "BADGE.GET_BADGE_BASE_STATUS";
inline constexpr const char* PICK_BADGE_BONUS_GAME = "BADGE.PICK_BADGE_BONUS_GAME";
/// The prize has been paid.
inline constexpr const char* COLLECT_BADGE_BONUS_GAME = "BADGE.COLLECT_BADGE_BONUS_GAME";
/// Tasks were completed, and their popup follows.
inline constexpr const char* GET_BADGE = "BADGE.GET_BADGE";
inline constexpr const char* DOWNLOAD_THEME_LOADING = "BADGE.DOWNLOAD_THEME_LOADING";
} // namespace EVENTNAMES::BADGE

namespace EVENTNAMES::THEME {
/// The player has asked for the theme that is already played.
inline constexpr const char* CLICK_SAME_THEME = "THEME.CLICK_SAME_THEME";
} // namespace EVENTNAMES::THEME
