/*
 * Compile-time facts of the two sorting games; kFloral leaves the spins and tokens fields at their
 * defaults.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace SortingGameConfig {

inline constexpr GameFacts kTurkey{
    .id = 5002202, .pass = 5002203, .guide = "ts", .spins = "turkey_sorting", .tokens = "turkey"};
inline constexpr GameFacts kFloral{.id = 5003702, .pass = 5003703, .guide = "fs"};

} // namespace SortingGameConfig
