#pragma once

/// The framework's events on a theme's bus. A theme keeps its own in its folder. The comment after each event
/// lists its data.

namespace SlotCommonEvents {

// --- Entering ---
inline constexpr const char* ON_LOADING_THEME = "ON_LOADING_THEME";
inline constexpr const char* ON_ENTER_THEME = "ON_ENTER_THEME"; // the server's reply
/// The data is a function that the entrance calls once, passing it a completion callback.
inline constexpr const char* REGISTER_ENTER_THEME_CALL_FUNC = "REGISTER_ENTER_THEME_CALL_FUNC";
inline constexpr const char* FINISH_ENTER_THEME_NORMAL = "FINISH_ENTER_THEME_NORMAL";
inline constexpr const char* FINISH_ENTER_THEME_RECONNECT = "FINISH_ENTER_THEME_RECONNECT";

namespace ENTER_THEME_PROCESS {
inline constexpr const char* DISABLE_THEME_BUTTONS = "ENTER_THEME_PROCESS.DISABLE_THEME_BUTTONS";
inline constexpr const char* ACHIEVEMENT_UPDATE = "ENTER_THEME_PROCESS.ACHIEVEMENT_UPDATE";
inline constexpr const char* HANDLE_SYSTEM_ENTER_THEME =
    "ENTER_THEME_PROCESS.HANDLE_SYSTEM_ENTER_THEME"; // callback
} // namespace ENTER_THEME_PROCESS

/// Resumes a feature that the player left. The data is the server's reply.
namespace RECONNECT {
inline constexpr const char* INIT_RECONNECT_VIEW = "RECONNECT.INIT_RECONNECT_VIEW";
inline constexpr const char* FIRST_FREE_SPIN = "RECONNECT.FIRST_FREE_SPIN"; // none was played yet
inline constexpr const char* FREE_SPIN = "RECONNECT.FREE_SPIN";
inline constexpr const char* BONUS_GAME = "RECONNECT.BONUS_GAME";
inline constexpr const char* SET_BEHAVIOR_STEP = "RECONNECT.SET_BEHAVIOR_STEP"; // behavior_step
} // namespace RECONNECT

// --- Header and footer ---
inline constexpr const char* SET_HEADER = "SET_HEADER"; // header
inline constexpr const char* SET_FOOTER = "SET_FOOTER"; // footer
inline constexpr const char* TOUCH_SPIN_BTN_BEGAN = "TOUCH_SPIN_BTN_BEGAN";
inline constexpr const char* TOUCH_SPIN_BTN_ENDED = "TOUCH_SPIN_BTN_ENDED";
inline constexpr const char* TOUCH_SPIN_BTN_CANCELED = "TOUCH_SPIN_BTN_CANCELED";
inline constexpr const char* TOUCH_SPIN_CHECK_DEAL_AUTO_SPIN = "TOUCH_SPIN_CHECK_DEAL_AUTO_SPIN"; // auto_spin
inline constexpr const char* FOOTER_COPY_SPIN_BTN_EVENT = "FOOTER_COPY_SPIN_BTN_EVENT";
inline constexpr const char* UPDATE_FOOTER_COIN = "UPDATE_FOOTER_COIN";

// --- Bets ---
inline constexpr const char* SET_CUR_BET = "SET_CUR_BET"; // bet
inline constexpr const char* CHANGE_BET_MAX = "CHANGE_BET_MAX";
inline constexpr const char* CHANGE_BET_UP = "CHANGE_BET_UP";
inline constexpr const char* CHANGE_BET_DOWN = "CHANGE_BET_DOWN";
inline constexpr const char* SET_POINT_BET = "SET_POINT_BET"; // point_bet
inline constexpr const char* REMOVE_POINT_BET = "REMOVE_POINT_BET";
inline constexpr const char* REFRESH_BET_LIST = "REFRESH_BET_LIST"; // silent
inline constexpr const char* ADJUST_THEME_BET = "ADJUST_THEME_BET";
inline constexpr const char* ON_BET_CHANGE = "ON_BET_CHANGE"; // bet, isPointBet, isRefreshDay, silent

// --- A spin ---
inline constexpr const char* ENABLE_AUTO = "ENABLE_AUTO";       // enable, recover
inline constexpr const char* START_SPIN = "START_SPIN";         // ooc_spin_res, board_type
inline constexpr const char* ON_OOC_SPIN = "ON_OOC_SPIN";       // a result
inline constexpr const char* ON_SPIN_RESULT = "ON_SPIN_RESULT"; // the server's reply
/// The server refused the spin, and the stake was given back: the reels end without a result.
inline constexpr const char* ON_SPIN_REFUSED = "ON_SPIN_REFUSED";
inline constexpr const char* ON_OUT_OF_COINS = "ON_OUT_OF_COINS";
inline constexpr const char* ALLOW_FAST_STOP = "ALLOW_FAST_STOP";
inline constexpr const char* ON_FAST_STOP = "ON_FAST_STOP";
inline constexpr const char* ON_SYMBOL_ROLLING_UPDATE = "ON_SYMBOL_ROLLING_UPDATE"; // key, col, board_type
inline constexpr const char* ON_REEL_STOP = "ON_REEL_STOP"; // col, is_fast, board_type
inline constexpr const char* ON_ALL_REEL_STOP = "ON_ALL_REEL_STOP";

namespace SPECIAL_TYPE {
inline constexpr const char* START = "SPECIAL_TYPE.START"; // delay, start_audio, stop_audio
} // namespace SPECIAL_TYPE

/// The steps after the reels have stopped. The listener that handles a step calls `callback` once.
namespace BEHAVIOR_STEP {
inline constexpr const char* PRE_ACTIVITY_PROCESS = "BEHAVIOR_STEP.PRE_ACTIVITY_PROCESS";
inline constexpr const char* WIN_POS_LIST = "BEHAVIOR_STEP.WIN_POS_LIST";
inline constexpr const char* BASE_ROLLUP = "BEHAVIOR_STEP.BASE_ROLLUP";
inline constexpr const char* BIG_WIN_EFFECT = "BEHAVIOR_STEP.BIG_WIN_EFFECT";
inline constexpr const char* STOP_DRAW_ANIMATION = "BEHAVIOR_STEP.STOP_DRAW_ANIMATION";
inline constexpr const char* SCATTER_POS_LIST = "BEHAVIOR_STEP.SCATTER_POS_LIST"; // delay, audio_name
inline constexpr const char* RESET_SYMBOL_ANIMATION = "BEHAVIOR_STEP.RESET_SYMBOL_ANIMATION";
inline constexpr const char* COLLECT_COINS = "BEHAVIOR_STEP.COLLECT_COINS"; // collect_type, special_data
inline constexpr const char* ENABLE_FREE_COLLECT_STATE = "BEHAVIOR_STEP.ENABLE_FREE_COLLECT_STATE";
inline constexpr const char* ROLL_TO_FOOTER_AFTER_FREE = "BEHAVIOR_STEP.ROLL_TO_FOOTER_AFTER_FREE";
inline constexpr const char* ADD_COINS_TO_HEADER = "BEHAVIOR_STEP.ADD_COINS_TO_HEADER";
inline constexpr const char* POST_ACTIVITY_PROCESS = "BEHAVIOR_STEP.POST_ACTIVITY_PROCESS";
inline constexpr const char* MAIN_FINISH = "BEHAVIOR_STEP.MAIN_FINISH";
inline constexpr const char* AUTO_SPIN = "BEHAVIOR_STEP.AUTO_SPIN";
} // namespace BEHAVIOR_STEP

// --- Boards ---
namespace BOARD_FLOW {
inline constexpr const char* JUMP =
    "BOARD_FLOW.JUMP"; // to_board, from_board, from_behavior, is_recover, link_board_config
inline constexpr const char* RETURN = "BOARD_FLOW.RETURN";
} // namespace BOARD_FLOW
inline constexpr const char* BEFORE_SWITCH_BOARD = "BEFORE_SWITCH_BOARD";
inline constexpr const char* ENTER_FREESPIN_BOARD = "ENTER_FREESPIN_BOARD"; // to_board, from_board
inline constexpr const char* EXIT_FREESPIN_BOARD = "EXIT_FREESPIN_BOARD";   // to_board, from_board

// --- The rest of the game ---
inline constexpr const char* ON_COLLECT_COINS_BACK = "ON_COLLECT_COINS_BACK"; // the server's reply
inline constexpr const char* ON_COLLECT_STORE = "ON_COLLECT_STORE";
inline constexpr const char* ON_JACKPOT_BOOST_COLLECT = "ON_JACKPOT_BOOST_COLLECT";
inline constexpr const char* REQUEST_JACKPOT_BOOST_COLLECT =
    "REQUEST_JACKPOT_BOOST_COLLECT"; // jp_win_data, callback
inline constexpr const char* ON_VBOOSTER_EXPIRE = "ON_VBOOSTER_EXPIRE";
inline constexpr const char* POPUP_QUEST_COMPLETE_DIALOG = "POPUP_QUEST_COMPLETE_DIALOG";
inline constexpr const char* REFRESH_DAY = "REFRESH_DAY";
inline constexpr const char* COLLECT_REWARD_THEME = "COLLECT_REWARD_THEME";

namespace ZEZU_REREZ {
inline constexpr const char* SHOW_DIALOG = "ZEZU_REREZ.SHOW_DIALOG";
inline constexpr const char* CLOSE_DIALOG = "ZEZU_REREZ.CLOSE_DIALOG";
} // namespace ZEZU_REREZ

} // namespace SlotCommonEvents
