#pragma once

namespace EVENTNAMES::ACTIVITY_C {
/// The server has accepted a multiplier: {act_id}. The game's block is stored.
inline constexpr const char* ON_CHOOSE_MUL = "ACTIVITY_C.ON_CHOOSE_MUL";
/// Closes the multiplier popup.
inline constexpr const char* QUIT_CHOOSE_MODE = "ACTIVITY_C.QUIT_CHOOSE_MODE";
} // namespace EVENTNAMES::ACTIVITY_C
