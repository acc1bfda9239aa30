#pragma once

#include "art/Maker.h"

/// The card collection, from `art/collection_set.json`: the pictures of all sets, the table of their titles
/// and that of their decoration scenes.
void makeCards(Workshop& workshop);
