#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of panels and frames. Each fills the paper, leaving room for its own shadow.
namespace frames {

/// A popup's body: gold frame around a coloured field.
void panel(Paper& paper, const Picture& picture);
/// A dark field with a thin gold edge, for numbers and short texts.
void plate(Paper& paper, const Picture& picture);
/// A lighter field within a panel.
void card(Paper& paper, const Picture& picture);
/// Gold edge only, with a hole.
void frame(Paper& paper, const Picture& picture);
/// A speech bubble that points down.
void bubble(Paper& paper, const Picture& picture);
void line(Paper& paper, const Picture& picture);
void track(Paper& paper, const Picture& picture);
void bar(Paper& paper, const Picture& picture);

} // namespace frames
