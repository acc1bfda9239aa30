/*
 * Compile-time facts of one game: id, spins name and theme.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace SpringFestivalConfig {

inline constexpr GameFacts kGame{.id = 5006102, .spins = "spring", .theme = 30001};

} // namespace SpringFestivalConfig
