#pragma once

namespace EVENTNAMES::ACHIEVEMENT {
/// The achievement block has changed by anything but the player's own collect or purchase.
inline constexpr const char* ON_RED_POINT_UPDATE = "ACHIEVEMENT.ON_RED_POINT_UPDATE";
/// These two have the server's reply, which is stored already.
inline constexpr const char* ON_COLLECT_ACHIEVEMENT_PRIZE = "ACHIEVEMENT.ON_COLLECT_ACHIEVEMENT_PRIZE";
inline constexpr const char* ON_REDEEM_ACHIEVEMENT_MARKET = "ACHIEVEMENT.ON_REDEEM_ACHIEVEMENT_MARKET";
/// With the saved list.
inline constexpr const char* ON_EDIT_FAVOURITE_ACHIEVEMENT = "ACHIEVEMENT.ON_EDIT_FAVOURITE_ACHIEVEMENT";
/// Of the package with the main screen; the first has the percentage.
inline constexpr const char* ON_DOWNLOADING = "ACHIEVEMENT.ON_DOWNLOADING";
inline constexpr const char* ON_DOWNLOAD_FINISH = "ACHIEVEMENT.ON_DOWNLOAD_FINISH";

// Between the screens.
inline constexpr const char* SHOW_MASK = "ACHIEVEMENT.SHOW_MASK";
inline constexpr const char* HIDE_MASK = "ACHIEVEMENT.HIDE_MASK";
inline constexpr const char* UPDATE_REDPOINT = "ACHIEVEMENT.UPDATE_REDPOINT";
inline constexpr const char* ON_COLLECT_ACHIEVEMENT_THEME_PRIZE_END =
    "ACHIEVEMENT.ON_COLLECT_ACHIEVEMENT_THEME_PRIZE_END";
/// A finger on the band of favourites: {eventType}, a Button::Phase, and while it moves {movePosX}.
inline constexpr const char* SCROLL_VIEW_MOVE = "ACHIEVEMENT.SCROLL_VIEW_MOVE";
/// A seal on the profile card was tapped; with its key.
inline constexpr const char* SHOW_PROFILE_DESC = "ACHIEVEMENT.SHOW_PROFILE_DESC";
} // namespace EVENTNAMES::ACHIEVEMENT
