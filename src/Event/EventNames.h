/*
 * Defines the texts by which publishers and listeners on the EventCenter find each other. Both
 * sides pass the same constant, so a mistyped constant fails to compile, while a mistyped literal
 * would be just another event. The group is repeated in the text because the bus gets only the
 * text and knows nothing of namespaces. As inline variables, the constants can be defined in a
 * header that many files include. Engine events that pass through EventWrapper get the prefix
 * "engine:", which no text here has, so the two sets stay apart.
 */
#pragma once

/// Names of the events on the EventCenter, grouped by what they are about. A feature adds its own group here,
/// or in a header of its own when only its folder uses it. The text is always "GROUP.NAME". Some have
/// no listener yet; see docs/waiting.md.

namespace EVENTNAMES::ACCOUNT_PLATFORM {
// The type of a constant says nothing about the data of its event. A push without data delivers an
// empty Value, so look at the places that push an event before a listener relies on a key.
inline constexpr const char* CONNECT_SUCCESS = "ACCOUNT_PLATFORM.CONNECT_SUCCESS";
inline constexpr const char* LOGIN_FAILED = "ACCOUNT_PLATFORM.LOGIN_FAILED";
inline constexpr const char* PLATFORM_CHANGE = "ACCOUNT_PLATFORM.PLATFORM_CHANGE";
} // namespace EVENTNAMES::ACCOUNT_PLATFORM

namespace EVENTNAMES::ACTIVITY_B {
inline constexpr const char* COLLECT_TOKEN = "ACTIVITY_B.COLLECT_TOKEN";
} // namespace EVENTNAMES::ACTIVITY_B

namespace EVENTNAMES::ACTIVITY_C {
// RIZE_VEZID has an UPDATE_DATA too. The texts differ in their group, so a push of
// "ACTIVITY_C.UPDATE_DATA" does not call the listeners of "RIZE_VEZID.UPDATE_DATA".
inline constexpr const char* UPDATE_DATA = "ACTIVITY_C.UPDATE_DATA";
} // namespace EVENTNAMES::ACTIVITY_C

namespace EVENTNAMES::ACTIVITY_CENTER {
// Short names like CLOSE and REFRESH mean little without their group. Write the namespace out
// where they are used, which also avoids clashes with names from other headers.
inline constexpr const char* CLOSE = "ACTIVITY_CENTER.CLOSE";
// Constant and text share the spelling EBABLE. Rename both together, along with each place that
// uses either.
inline constexpr const char* PAGE_BTN_EBABLE = "ACTIVITY_CENTER.PAGE_BTN_EBABLE";
inline constexpr const char* REFRESH = "ACTIVITY_CENTER.REFRESH";
} // namespace EVENTNAMES::ACTIVITY_CENTER

namespace EVENTNAMES::ACTIVITY_THEME {
inline constexpr const char* C_SHOW_TIP = "ACTIVITY_THEME.C_SHOW_TIP";
inline constexpr const char* UPDATE_THEME_ACTIVITY = "ACTIVITY_THEME.UPDATE_THEME_ACTIVITY";
} // namespace EVENTNAMES::ACTIVITY_THEME

namespace EVENTNAMES::BIG_GUY_CLASH {
inline constexpr const char* PLAYER_UPDATE_SCORE = "BIG_GUY_CLASH.PLAYER_UPDATE_SCORE";
inline constexpr const char* START_NEW_PK = "BIG_GUY_CLASH.START_NEW_PK";
} // namespace EVENTNAMES::BIG_GUY_CLASH

namespace EVENTNAMES::BLITZ_CHALLENGE {
// Listeners run inside pushEvent, before it returns. What a listener needs to read must therefore
// be set before the push, not after it.
inline constexpr const char* ON_CHANGE_THEME = "BLITZ_CHALLENGE.ON_CHANGE_THEME";
inline constexpr const char* ON_COLLECT_MISSION_REWARD = "BLITZ_CHALLENGE.ON_COLLECT_MISSION_REWARD";
} // namespace EVENTNAMES::BLITZ_CHALLENGE

namespace EVENTNAMES::CHALLENGE {
inline constexpr const char* GUIDE_PROGRESS = "CHALLENGE.GUIDE_PROGRESS";
inline constexpr const char* START_ADD_PROGRESS = "CHALLENGE.START_ADD_PROGRESS";
inline constexpr const char* UPDATE_EXTRA_ITEM = "CHALLENGE.UPDATE_EXTRA_ITEM";
} // namespace EVENTNAMES::CHALLENGE

namespace EVENTNAMES::DIALOG {
inline constexpr const char* COLLECT_ALL_DIALOG = "DIALOG.COLLECT_ALL_DIALOG";
} // namespace EVENTNAMES::DIALOG

namespace EVENTNAMES {
/// The coins of the first login with the social network were collected.
inline constexpr const char* EVT_FACEBOOK_FIRST_LOGIN_COIN = "EVT_FACEBOOK_FIRST_LOGIN_COIN";
} // namespace EVENTNAMES

namespace EVENTNAMES::FORTUNE_CHEST {
// The spelling RECIVE is part of both the constant and the text, so a search for the usual
// spelling does not find this event.
inline constexpr const char* ON_CHECK_RECIVE_CHEST = "FORTUNE_CHEST.ON_CHECK_RECIVE_CHEST";
inline constexpr const char* ON_THEME_POP_JP = "FORTUNE_CHEST.ON_THEME_POP_JP";
} // namespace EVENTNAMES::FORTUNE_CHEST

namespace EVENTNAMES::HEADER {
// This belongs to the group HEADER and is not the same event as ON_SCENE_ENTER in LOBBY. Code that
// needs both has to register for both.
inline constexpr const char* ON_ENTER_LOBBY = "HEADER.ON_ENTER_LOBBY";
inline constexpr const char* REFRESH_TIME = "HEADER.REFRESH_TIME";
} // namespace EVENTNAMES::HEADER

namespace EVENTNAMES::HOLIDAY_DAY_ENTER {
inline constexpr const char* SHAKE_LBL = "HOLIDAY_DAY_ENTER.SHAKE_LBL";
inline constexpr const char* SHOW_ADV = "HOLIDAY_DAY_ENTER.SHOW_ADV";
} // namespace EVENTNAMES::HOLIDAY_DAY_ENTER

namespace EVENTNAMES::LOBBY {
inline constexpr const char* ON_SCENE_ENTER = "LOBBY.ON_SCENE_ENTER";
inline constexpr const char* ON_STAGE_READY = "LOBBY.ON_STAGE_READY";
inline constexpr const char* REFRESH_ADV = "LOBBY.REFRESH_ADV";
// THEME has a THEME_REFRESH_DAY beside this one. They are separate events, and pushing one does
// not push the other.
inline constexpr const char* REFRESH_DAY = "LOBBY.REFRESH_DAY";
inline constexpr const char* SCROLL_TO_THEME = "LOBBY.SCROLL_TO_THEME";
inline constexpr const char* SET_READY = "LOBBY.SET_READY";
inline constexpr const char* SWITCH_LOBBY_LOUNGE = "LOBBY.SWITCH_LOBBY_LOUNGE";
inline constexpr const char* THEMES_KNOWN = "LOBBY.THEMES_KNOWN";
} // namespace EVENTNAMES::LOBBY

namespace EVENTNAMES::NETWORK_STATE {
// CONNECTED and RECONNECT are two events, not two values of one. An object can listen to both,
// since a new listener replaces an old one only under the same event name.
inline constexpr const char* CONNECTED = "NETWORK_STATE.CONNECTED";
inline constexpr const char* RECONNECT = "NETWORK_STATE.RECONNECT";
} // namespace EVENTNAMES::NETWORK_STATE

namespace EVENTNAMES::PRIVACY_POLICY {
inline constexpr const char* STATUS_CHANGE = "PRIVACY_POLICY.STATUS_CHANGE";
} // namespace EVENTNAMES::PRIVACY_POLICY

namespace EVENTNAMES::PURCHASE {
inline constexpr const char* NEW_PAY = "PURCHASE.NEW_PAY";
// The five names that begin with PURCHASE_ are independent events. Code that must react to
// whichever of them comes needs a listener for each, and one that is left out goes unnoticed,
// because pushEvent reports only whether anybody listened.
inline constexpr const char* PURCHASE_CANCELLED = "PURCHASE.PURCHASE_CANCELLED";
inline constexpr const char* PURCHASE_DEFERRED = "PURCHASE.PURCHASE_DEFERRED";
inline constexpr const char* PURCHASE_FAILED = "PURCHASE.PURCHASE_FAILED";
inline constexpr const char* PURCHASE_RECOVERY = "PURCHASE.PURCHASE_RECOVERY";
inline constexpr const char* PURCHASE_SUCCESS = "PURCHASE.PURCHASE_SUCCESS";
} // namespace EVENTNAMES::PURCHASE

namespace EVENTNAMES::QUEST {
inline constexpr const char* POPUP_COMPLETE_DIALOG = "QUEST.POPUP_COMPLETE_DIALOG";
inline constexpr const char* SPIN_UPDATE = "QUEST.SPIN_UPDATE";
} // namespace EVENTNAMES::QUEST

namespace EVENTNAMES::REPEAT_WIN {
// SIDEBAR has a constant of the same name. A listener of "SIDEBAR.UPDATE_ACTIVITY_SIDEBAR" does
// not hear this one, so check the namespace when copying a registration.
inline constexpr const char* UPDATE_ACTIVITY_SIDEBAR = "REPEAT_WIN.UPDATE_ACTIVITY_SIDEBAR";
} // namespace EVENTNAMES::REPEAT_WIN

namespace EVENTNAMES::RIZE_VEZID {
inline constexpr const char* UPDATE_DATA = "RIZE_VEZID.UPDATE_DATA";
} // namespace EVENTNAMES::RIZE_VEZID

namespace EVENTNAMES::SIDEBAR {
inline constexpr const char* UPDATE_ACTIVITY_SIDEBAR = "SIDEBAR.UPDATE_ACTIVITY_SIDEBAR";
} // namespace EVENTNAMES::SIDEBAR

namespace EVENTNAMES::STORE {
inline constexpr const char* CLOSE_PURCHASE_SUCCESS_DIALOG = "STORE.CLOSE_PURCHASE_SUCCESS_DIALOG";
inline constexpr const char* COLLECT_STORE = "STORE.COLLECT_STORE";
// The data is a map with the key "index", so a push looks like
// pushEvent(EVENTNAMES::STORE::SHOW_SHELF, {{"index", 2}}).
inline constexpr const char* SHOW_SHELF = "STORE.SHOW_SHELF"; // of the open page: {index}
inline constexpr const char* UNLOCK_PASS = "STORE.UNLOCK_PASS";
} // namespace EVENTNAMES::STORE

namespace EVENTNAMES::SYSTEM {
// Since pushEvent returns only after its listeners have run, what they save here is ready when
// SCREEN_RESIZE arrives. An error in one of them reaches the publisher, and the second push then
// follows only if the publisher catches it.
inline constexpr const char* BEFORE_RESIZE = "SYSTEM.BEFORE_RESIZE"; // SCREEN_RESIZE follows at once
inline constexpr const char* CROSS_DAY = "SYSTEM.CROSS_DAY";
inline constexpr const char* DOWNLOAD_SUCCESS = "SYSTEM.DOWNLOAD_SUCCESS";
// Background and foreground have an event each, so the listener knows the direction from the name
// and needs no flag in the data.
inline constexpr const char* ENTER_BACKGROUND = "SYSTEM.ENTER_BACKGROUND";
inline constexpr const char* ENTER_FOREGROUND = "SYSTEM.ENTER_FOREGROUND";
inline constexpr const char* ENTER_GAME_DOWNLOAD_FINISH = "SYSTEM.ENTER_GAME_DOWNLOAD_FINISH";
inline constexpr const char* LANGUAGE_RES_DOWNLOAD_FINISH = "SYSTEM.LANGUAGE_RES_DOWNLOAD_FINISH";
inline constexpr const char* SCREEN_RESIZE = "SYSTEM.SCREEN_RESIZE";
} // namespace EVENTNAMES::SYSTEM

namespace EVENTNAMES::THEME {
inline constexpr const char* ALLOW_QUIT_THEME = "THEME.ALLOW_QUIT_THEME";
inline constexpr const char* CHANGE_BET = "THEME.CHANGE_BET";
inline constexpr const char* CHANGE_KEYBOARD_TOUCH = "THEME.CHANGE_KEYBOARD_TOUCH";
inline constexpr const char* ENTER_LOADING_HIDE = "THEME.ENTER_LOADING_HIDE";
inline constexpr const char* EXIT_THEME = "THEME.EXIT_THEME";
inline constexpr const char* FINISH_ACTIONS = "THEME.FINISH_ACTIONS";
inline constexpr const char* FINISH_SPIN = "THEME.FINISH_SPIN";
// Hiding and showing are separate events here as well. An object that follows the footer registers
// twice and removes both, or calls removeObject once.
inline constexpr const char* FOOTER_HIDE = "THEME.FOOTER_HIDE";
inline constexpr const char* FOOTER_SHOW = "THEME.FOOTER_SHOW";
// Two sidebars and two directions give four events. Each concerns one sidebar, so hiding both
// takes two pushes.
inline constexpr const char* FORCE_HIDE_GM_SIDEBAR = "THEME.FORCE_HIDE_GM_SIDEBAR";
inline constexpr const char* FORCE_HIDE_NEWGAME_SIDEBAR = "THEME.FORCE_HIDE_NEWGAME_SIDEBAR";
inline constexpr const char* FORCE_SHOW_GM_SIDEBAR = "THEME.FORCE_SHOW_GM_SIDEBAR";
inline constexpr const char* FORCE_SHOW_NEWGAME_SIDEBAR = "THEME.FORCE_SHOW_NEWGAME_SIDEBAR";
inline constexpr const char* HANDLE_OOC = "THEME.HANDLE_OOC";
// HEADER_HIDE is also the beginning of HEADER_HIDE_PART, as HEADER_SHOW is of HEADER_SHOW_PART.
// Search for whole words when looking for the users of one of them.
inline constexpr const char* HEADER_HIDE = "THEME.HEADER_HIDE";
inline constexpr const char* HEADER_HIDE_PART = "THEME.HEADER_HIDE_PART";
inline constexpr const char* HEADER_SHOW = "THEME.HEADER_SHOW";
inline constexpr const char* HEADER_SHOW_PART = "THEME.HEADER_SHOW_PART";
inline constexpr const char* HIDE_SUSPENSION_HEADER = "THEME.HIDE_SUSPENSION_HEADER";
inline constexpr const char* INIT_THEME_OVER = "THEME.INIT_THEME_OVER";
// The result of pushEvent tells only whether somebody listened. An answer from a listener has to
// come back through the data, for example through a function that it calls.
inline constexpr const char* IS_ANY_EXTRA_COIN_RATE = "THEME.IS_ANY_EXTRA_COIN_RATE";
inline constexpr const char* ON_CHEAT_SUCCESS = "THEME.ON_CHEAT_SUCCESS";
// The next three names begin with this one but are events of their own. A listener of
// ON_ENTER_THEME is not called for ON_ENTER_THEME_FINISH, ON_ENTER_THEME_NO_RECOVER or
// ON_ENTER_THEME_READY.
inline constexpr const char* ON_ENTER_THEME = "THEME.ON_ENTER_THEME";
inline constexpr const char* ON_ENTER_THEME_FINISH = "THEME.ON_ENTER_THEME_FINISH";
inline constexpr const char* ON_ENTER_THEME_NO_RECOVER = "THEME.ON_ENTER_THEME_NO_RECOVER";
inline constexpr const char* ON_ENTER_THEME_READY = "THEME.ON_ENTER_THEME_READY";
inline constexpr const char* PAUSE_THEME = "THEME.PAUSE_THEME";
inline constexpr const char* PLAY_BACKGROUND = "THEME.PLAY_BACKGROUND";
inline constexpr const char* POINT_BET = "THEME.POINT_BET";
inline constexpr const char* REFRESH_THEME_BET = "THEME.REFRESH_THEME_BET";
inline constexpr const char* RESUME_THEME = "THEME.RESUME_THEME";
inline constexpr const char* SET_EXTRA_COIN_RATE = "THEME.SET_EXTRA_COIN_RATE";
inline constexpr const char* SHOW_SUSPENSION_HEADER = "THEME.SHOW_SUSPENSION_HEADER";
inline constexpr const char* SPIN_OR_FEATURE = "THEME.SPIN_OR_FEATURE";
inline constexpr const char* SPIN_START = "THEME.SPIN_START";
inline constexpr const char* START_FEATURE = "THEME.START_FEATURE";
inline constexpr const char* STOP_ALL_EFFECTS = "THEME.STOP_ALL_EFFECTS";
inline constexpr const char* SYSTEM_SPIN_END = "THEME.SYSTEM_SPIN_END";
inline constexpr const char* SYSTEM_SPIN_START_CHECK = "THEME.SYSTEM_SPIN_START_CHECK";
// The group stays in front even where the name itself begins with THEME, hence the doubled word in
// this text and the next.
inline constexpr const char* THEME_JP_BOOST_COLLECT = "THEME.THEME_JP_BOOST_COLLECT";
inline constexpr const char* THEME_REFRESH_DAY = "THEME.THEME_REFRESH_DAY";
// The spelling LOADDING is the same in constant and text, and both must keep matching their uses.
inline constexpr const char* UPDATE_LOADDING_PROGRESS = "THEME.UPDATE_LOADDING_PROGRESS";
} // namespace EVENTNAMES::THEME

namespace EVENTNAMES::THEME_FOOTER {
// START_CLOSE_BOARD below is a separate event, so a listener of CLOSE_BOARD does not hear it.
inline constexpr const char* CLOSE_BOARD = "THEME_FOOTER.CLOSE_BOARD";
inline constexpr const char* OPEN_BOARD = "THEME_FOOTER.OPEN_BOARD";
inline constexpr const char* REFRESH_BET_LIST = "THEME_FOOTER.REFRESH_BET_LIST";
inline constexpr const char* REFRESH_MAX_BET = "THEME_FOOTER.REFRESH_MAX_BET";
inline constexpr const char* START_CLOSE_BOARD = "THEME_FOOTER.START_CLOSE_BOARD";
} // namespace EVENTNAMES::THEME_FOOTER

namespace EVENTNAMES::USER {
/// The blocks of `user` were replaced after a paying reply went astray.
inline constexpr const char* BLOCKS_REFRESHED = "USER.BLOCKS_REFRESHED";
// The example in EventCenter.h pushes this event with the key "level". LEVEL_TWO has a text of its
// own and does not reach these listeners.
inline constexpr const char* LEVEL = "USER.LEVEL";
inline constexpr const char* LEVEL_TWO = "USER.LEVEL_TWO";
inline constexpr const char* REFRESH_COINS = "USER.REFRESH_COINS";
inline constexpr const char* REFRESH_EXP = "USER.REFRESH_EXP";
inline constexpr const char* REFRESH_R_LEVEL = "USER.REFRESH_R_LEVEL";
} // namespace EVENTNAMES::USER

namespace EVENTNAMES::USERGUIDE {
inline constexpr const char* STOP_AUTO_SPIN = "USERGUIDE.STOP_AUTO_SPIN";
} // namespace EVENTNAMES::USERGUIDE

namespace EVENTNAMES::VIP {
inline constexpr const char* ON_CHANGE_LOUNGE = "VIP.ON_CHANGE_LOUNGE";
inline constexpr const char* ON_SWITCH_HIGH_LIMIT_ROOM = "VIP.ON_SWITCH_HIGH_LIMIT_ROOM";
inline constexpr const char* ON_VBOOST_EXPIRE = "VIP.ON_VBOOST_EXPIRE";
} // namespace EVENTNAMES::VIP
