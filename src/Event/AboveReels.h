#pragma once

/// Events about what lies above the reels of a slot theme.
namespace EVENTNAMES::ABOVE_REELS {

/// Something is about to open there: a Panel, or a dialog of the theme. What floats there gives way.
inline constexpr const char* OPEN = "ABOVE_REELS.OPEN";

/// The player has entered the theme, or a package has come meanwhile. Whoever adds a node to themes adds it
/// now, unless it is there already or its own package is still missing. {themeCtl, themeId}
inline constexpr const char* FURNISH = "ABOVE_REELS.FURNISH";

} // namespace EVENTNAMES::ABOVE_REELS
