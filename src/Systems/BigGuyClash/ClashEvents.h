#pragma once

#include "src/Event/EventNames.h"

/// The clash's events that only its own screens hear.
namespace EVENTNAMES::BIG_GUY_CLASH {
/// The offer that was shown is not valid.
inline constexpr const char* MATCH_FAILED = "BIG_GUY_CLASH.MATCH_FAILED";
/// The match dialog has flown onto the header.
inline constexpr const char* MATCH_DIALOG_CLOSED = "BIG_GUY_CLASH.MATCH_DIALOG_CLOSED";
/// The opponent has reached a point of his curve: {score, coin}.
inline constexpr const char* ROBOT_UPDATE = "BIG_GUY_CLASH.ROBOT_UPDATE";
inline constexpr const char* ROUND_END = "BIG_GUY_CLASH.ROUND_END";
} // namespace EVENTNAMES::BIG_GUY_CLASH
