#pragma once

/// The theme's own events on its bus. The comment at each event lists its data.
namespace grimvale::ThemeEvents {

/// A counter symbol has landed. `world_pos`, `key`, `callback`
inline constexpr const char* ON_COLLECT_SCATTER = "ON_COLLECT_SCATTER";
inline constexpr const char* ON_TRANSITION_BASE2FREE = "ON_TRANSITION_BASE2FREE"; // free_game_data
inline constexpr const char* ON_TRANSITION_FREE2BASE = "ON_TRANSITION_FREE2BASE";
inline constexpr const char* ON_TRANSITION_BASE2WHEEL = "ON_TRANSITION_BASE2WHEEL"; // callback
inline constexpr const char* ON_TRANSITION_WHEEL2BASE = "ON_TRANSITION_WHEEL2BASE"; // callback
/// `state` "show" or "hide"; `index` is the panel that stays bright.
inline constexpr const char* ON_SCATTER_FLYING_DIMMER = "ON_SCATTER_FLYING_DIMMER";
/// `state` "create_particle" with `particle_file`, "play_text_loop" or "stop".
inline constexpr const char* ON_WHEEL_GRAND_POPUP = "ON_WHEEL_GRAND_POPUP";

} // namespace grimvale::ThemeEvents
