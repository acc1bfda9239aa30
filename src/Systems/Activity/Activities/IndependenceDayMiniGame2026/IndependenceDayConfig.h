/*
 * Holds one game's facts as a constant known at compile time.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace IndependenceDayConfig {

inline constexpr GameFacts kGame{.id = 5007602, .spins = "lil", .theme = 30010};

} // namespace IndependenceDayConfig
