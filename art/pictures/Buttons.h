#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of what can be pressed. `colour` is a finish, green for the one thing to do.
namespace buttons {

void button(Paper& paper, const Picture& picture);
/// A disc with a motif.
void disc(Paper& paper, const Picture& picture);
void close(Paper& paper, const Picture& picture);
void checkbox(Paper& paper, const Picture& picture);

} // namespace buttons
