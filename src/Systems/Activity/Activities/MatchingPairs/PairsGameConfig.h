/*
 * Builds the facts of both editions with one function: id, pass and guide differ, while the spins
 * name, the offers field, the eight levels and the grand prize are shared.
 */
#pragma once

#include "src/Config/GameFacts.h"

/// The two editions of the matching game.
namespace PairsGameConfig {

constexpr GameFacts edition(int id, int pass, std::string_view guide)
{
    return {.id = id,
            .pass = pass,
            .guide = guide,
            .spins = "matching_loves",
            .offersField = "ht_token_booster_list",
            .maxLevel = 8,
            .listsGrandPrize = true};
}
inline constexpr GameFacts kLoveNotes = edition(5006002, 5006003, "ml2"),
                           kKeepsakes = edition(5003102, 5003103, "ml");

} // namespace PairsGameConfig
