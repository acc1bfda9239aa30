/*
 * Holds one compile-time GameFacts record; being inline, it is the same object wherever the header
 * is included.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace LaborDayMiniGamesConfig {

inline constexpr GameFacts kGame{.id = 5001802,
                                 .pass = 5001803,
                                 .guide = "ltm",
                                 .spins = "tools_matching",
                                 .offersField = "ht_token_booster_list"};

} // namespace LaborDayMiniGamesConfig
