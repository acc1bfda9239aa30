#pragma once

namespace EVENTNAMES::SHOPPING_MINI_GAME {
/// A cut's reply, once it is stored.
inline constexpr const char* PACKAGE_TRACKER_CUT = "SHOPPING_MINI_GAME.PACKAGE_TRACKER_CUT";
/// {disable_btn}: for the boxes while a find is shown, for the boxes of a passed level, and for the rest.
inline constexpr const char* MAIN_BOX_BTN_ENABLE = "SHOPPING_MINI_GAME.MAIN_BOX_BTN_ENABLE";
inline constexpr const char* MAIN_BOX_BTN_ENABLE2 = "SHOPPING_MINI_GAME.MAIN_BOX_BTN_ENABLE2";
inline constexpr const char* MAIN_BTN_ENABLE = "SHOPPING_MINI_GAME.MAIN_BTN_ENABLE";
/// The guide's hand goes: the player has made a cut.
inline constexpr const char* HIDE_GUIDE2 = "SHOPPING_MINI_GAME.HIDE_GUIDE2";
/// The next scissors cut is due: {coordinate, way}.
inline constexpr const char* SCISSORS_CUT_END = "SHOPPING_MINI_GAME.SCISSORS_CUT_END";
} // namespace EVENTNAMES::SHOPPING_MINI_GAME
