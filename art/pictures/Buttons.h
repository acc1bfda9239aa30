#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of buttons. `colour` is a finish, green for the primary action.
namespace buttons {

void button(Paper& paper, const Picture& picture);
/// A disc with a motif.
void disc(Paper& paper, const Picture& picture);
void close(Paper& paper, const Picture& picture);
void checkbox(Paper& paper, const Picture& picture);

} // namespace buttons
