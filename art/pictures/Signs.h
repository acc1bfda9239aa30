#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of words.
namespace signs {

/// A headline: a ribbon with folded ends, and the words in gold.
void title(Paper& paper, const Picture& picture);
/// The words alone.
void words(Paper& paper, const Picture& picture);
/// A name in large letters with golden edges: of a theme, an event, a win.
void logo(Paper& paper, const Picture& picture);
/// A letter or number of a slot machine's reels.
void symbol(Paper& paper, const Picture& picture);
/// A small flag with words, for a corner.
void tag(Paper& paper, const Picture& picture);

} // namespace signs
