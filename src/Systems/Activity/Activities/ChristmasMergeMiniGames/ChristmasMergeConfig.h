/*
 * Bundles a game's ids and names into one compile-time constant for includers.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace ChristmasMergeConfig {

inline constexpr GameFacts kGame{.id = 5002302, .pass = 5002303, .guide = "md", .spins = "merge_desserts"};

} // namespace ChristmasMergeConfig
