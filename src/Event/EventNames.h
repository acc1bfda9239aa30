#pragma once

/// Names of the events on the EventCenter, grouped by what they are about. A feature adds its own group here,
/// or in a header of its own when only its folder uses it. The text is always "GROUP.NAME".

namespace EVENTNAMES::ACCOUNT_PLATFORM {
inline constexpr const char* CONNECT_SUCCESS = "ACCOUNT_PLATFORM.CONNECT_SUCCESS";
inline constexpr const char* LOGIN_FAILED = "ACCOUNT_PLATFORM.LOGIN_FAILED";
inline constexpr const char* PLATFORM_CHANGE = "ACCOUNT_PLATFORM.PLATFORM_CHANGE";
} // namespace EVENTNAMES::ACCOUNT_PLATFORM

namespace EVENTNAMES::DIALOG {
inline constexpr const char* COLLECT_ALL_DIALOG = "DIALOG.COLLECT_ALL_DIALOG";
} // namespace EVENTNAMES::DIALOG

namespace EVENTNAMES {
/// The coins of the first login with the social network were collected.
inline constexpr const char* EVT_FACEBOOK_FIRST_LOGIN_COIN = "EVT_FACEBOOK_FIRST_LOGIN_COIN";
} // namespace EVENTNAMES

namespace EVENTNAMES::HEADER {
inline constexpr const char* REFRESH_TIME = "HEADER.REFRESH_TIME";
} // namespace EVENTNAMES::HEADER

namespace EVENTNAMES::LOBBY {
inline constexpr const char* SET_READY = "LOBBY.SET_READY";
} // namespace EVENTNAMES::LOBBY

namespace EVENTNAMES::NETWORK_STATE {
inline constexpr const char* CONNECTED = "NETWORK_STATE.CONNECTED";
inline constexpr const char* RECONNECT = "NETWORK_STATE.RECONNECT";
} // namespace EVENTNAMES::NETWORK_STATE

namespace EVENTNAMES::PRIVACY_POLICY {
inline constexpr const char* STATUS_CHANGE = "PRIVACY_POLICY.STATUS_CHANGE";
} // namespace EVENTNAMES::PRIVACY_POLICY

namespace EVENTNAMES::PURCHASE {
inline constexpr const char* NEW_PAY = "PURCHASE.NEW_PAY";
} // namespace EVENTNAMES::PURCHASE

namespace EVENTNAMES::SYSTEM {
inline constexpr const char* CROSS_DAY = "SYSTEM.CROSS_DAY";
inline constexpr const char* DOWNLOAD_SUCCESS = "SYSTEM.DOWNLOAD_SUCCESS";
inline constexpr const char* ENTER_BACKGROUND = "SYSTEM.ENTER_BACKGROUND";
inline constexpr const char* ENTER_FOREGROUND = "SYSTEM.ENTER_FOREGROUND";
inline constexpr const char* ENTER_GAME_DOWNLOAD_FINISH = "SYSTEM.ENTER_GAME_DOWNLOAD_FINISH";
inline constexpr const char* LANGUAGE_RES_DOWNLOAD_FINISH = "SYSTEM.LANGUAGE_RES_DOWNLOAD_FINISH";
inline constexpr const char* SCREEN_RESIZE = "SYSTEM.SCREEN_RESIZE";
} // namespace EVENTNAMES::SYSTEM

namespace EVENTNAMES::THEME {
inline constexpr const char* PAUSE_THEME = "THEME.PAUSE_THEME";
inline constexpr const char* PLAY_BACKGROUND = "THEME.PLAY_BACKGROUND";
inline constexpr const char* RESUME_THEME = "THEME.RESUME_THEME";
inline constexpr const char* SPIN_OR_FEATURE = "THEME.SPIN_OR_FEATURE";
} // namespace EVENTNAMES::THEME

namespace EVENTNAMES::USER {
inline constexpr const char* LEVEL = "USER.LEVEL";
inline constexpr const char* REFRESH_COINS = "USER.REFRESH_COINS";
inline constexpr const char* REFRESH_EXP = "USER.REFRESH_EXP";
inline constexpr const char* REFRESH_R_LEVEL = "USER.REFRESH_R_LEVEL";
} // namespace EVENTNAMES::USER

namespace EVENTNAMES::USERGUIDE {
inline constexpr const char* STOP_AUTO_SPIN = "USERGUIDE.STOP_AUTO_SPIN";
} // namespace EVENTNAMES::USERGUIDE
