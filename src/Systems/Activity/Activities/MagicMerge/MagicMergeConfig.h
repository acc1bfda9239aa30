/*
 * Gives shared game code the constants for this merge game: its id, its short names, and the names
 * of the data fields for offers and catalogue prizes.
 */
#pragma once

#include "src/Config/GameFacts.h"

namespace MagicMergeConfig {

inline constexpr GameFacts kGame{.id = 50086,
                                 .guide = "md",
                                 .spins = "magic_merge",
                                 .offersField = "mge_token_booster_list",
                                 .catalogSetField = "catalog_set_reward",
                                 .catalogGrandField = "catalog_round_reward",
                                 .collectsSets = true,
                                 .setsCollectedField = "catalog_set_reward_collected"};

} // namespace MagicMergeConfig
