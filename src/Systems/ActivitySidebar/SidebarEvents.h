#pragma once

#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityEvents.h"

namespace EVENTNAMES::SIDEBAR {

// --- For the sidebar ---
/// The icons' visibility tests are to be asked again.
inline constexpr const char* UPDATE_LOBBY_ICON = "SIDEBAR.UPDATE_LOBBY_ICON";
inline constexpr const char* UPDATE_RED = "SIDEBAR.UPDATE_RED";
/// {show_all_icon}
inline constexpr const char* UPDATE_DISPLAY_LIMIT = "SIDEBAR.UPDATE_DISPLAY_LIMIT";
/// {activity_id} or {key}: the icon takes its leave.
inline constexpr const char* SIDEBAR_ICON_DISAPPEAR = "SIDEBAR.SIDEBAR_ICON_DISAPPEAR";
/// A tip that cannot be closed is collecting: the panel stands still until its queue changes.
inline constexpr const char* TIPS_COLLECT = "SIDEBAR.TIPS_COLLECT";

// --- From the sidebar ---
inline constexpr const char* ON_SHOW_SIDERBAR = "SIDEBAR.ON_SHOW_SIDERBAR";
inline constexpr const char* ON_HIDE_SIDERBAR = "SIDEBAR.ON_HIDE_SIDERBAR";
inline constexpr const char* ON_SIDEBAR_SCROLL = "SIDEBAR.ON_SIDEBAR_SCROLL";
inline constexpr const char* ADD_LEVEL_REFRESH_SIDEBAR = "SIDEBAR.ADD_LEVEL_REFRESH_SIDEBAR";
inline constexpr const char* FORCE_SHOW_SIDEBAR = "SIDEBAR.FORCE_SHOW_SIDEBAR";
inline constexpr const char* FORCE_HIDE_SIDEBAR = "SIDEBAR.FORCE_HIDE_SIDEBAR";

} // namespace EVENTNAMES::SIDEBAR

namespace EVENTNAMES::CARD_STAMP_CHALLENGE {
/// Every icon asks its red-point rule again.
inline constexpr const char* CONSUME_TOKEN = "CARD_STAMP_CHALLENGE.CONSUME_TOKEN";
} // namespace EVENTNAMES::CARD_STAMP_CHALLENGE
