#pragma once

#include "src/Event/EventNames.h"

/// What a page may ask of the events center, beside CLOSE, REFRESH and PAGE_BTN_EBABLE.
namespace EVENTNAMES::ACTIVITY_CENTER {

/// It flies away, but stays until TRUE_CLOSE.
inline constexpr const char* FALSE_CLOSE = "ACTIVITY_CENTER.FALSE_CLOSE";
inline constexpr const char* TRUE_CLOSE = "ACTIVITY_CENTER.TRUE_CLOSE";
/// {state}: while true, it does not close.
inline constexpr const char* FORBIDDEN_CLOSE = "ACTIVITY_CENTER.FORBIDDEN_CLOSE";
/// True or false, for both strips and the close button.
inline constexpr const char* TOGGLE_BTN_ENABLE = "ACTIVITY_CENTER.TOGGLE_BTN_ENABLE";
/// The chosen tab leaves.
inline constexpr const char* REMOVE_CURRENT_PAGE = "ACTIVITY_CENTER.REMOVE_CURRENT_PAGE";
/// {default_page, act_id}
inline constexpr const char* CHANGE_PAGE = "ACTIVITY_CENTER.CHANGE_PAGE";
/// From the events center: its red points are to be counted again.
inline constexpr const char* RED_REFRESH = "ACTIVITY_CENTER.RED_REFRESH";

} // namespace EVENTNAMES::ACTIVITY_CENTER
