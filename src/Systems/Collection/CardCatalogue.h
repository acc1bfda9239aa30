#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <string>

/// What comes with the cards' art: titles and decoration scenes. Sets and cards count from 1. The painter
/// makes both tables from `art/collection_set.json`.
namespace CardCatalogue {

std::optional<std::string> setTitle(int set_idx);
std::optional<std::string> cardTitle(int set_idx, int card_idx);
/// The parallel lists `path`, `zorder` and `pos` ([x, y] from the scene's middle) of an entry's layers. Its
/// `spot` is where the card's motif is seen. Entry 0 is the background. An empty table when there is no such
/// entry, or the album's package is missing.
Value decoration(int set_idx, int entry);

} // namespace CardCatalogue
