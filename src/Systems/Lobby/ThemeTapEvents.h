#pragma once

namespace EVENTNAMES::THEME {
/// The player has asked for the theme that is already played.
inline constexpr const char* CLICK_SAME_THEME = "THEME.CLICK_SAME_THEME";
} // namespace EVENTNAMES::THEME
