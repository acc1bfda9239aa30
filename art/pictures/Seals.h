#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

namespace seals {

/// An achievement's seal with its motif, its words or both. The edge tells the category, which is read from
/// the picture's name. Without a `colour` it is painted in greys, for the game to tint by the stars earned.
void seal(Paper& paper, const Picture& picture);

} // namespace seals
