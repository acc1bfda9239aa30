#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of whole compositions.
namespace boards {

/// The field behind the reels of a slot machine; `words` is the number of columns.
void reels(Paper& paper, const Picture& picture);
/// A sign for a theme, an event or an offer: a scene in a golden frame, with a motif and a name.
void poster(Paper& paper, const Picture& picture);

} // namespace boards
