#pragma once

#include "engine/core/Geometry.h"

namespace MouseWheel {

/// Scrolls the view under the pointer, unless something that swallows touches covers it. Of nested views a
/// vertical one is preferred. Positive notches go towards the content's end.
void turn(Vec2 position, int notches);

} // namespace MouseWheel
