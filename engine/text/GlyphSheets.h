#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>

class Texture;

/// White shapes of letters, packed into textures that all fonts share, so that labels are drawn together.
namespace GlyphSheets {

struct Place {
    Texture* texture = nullptr; // null when there is no room, or no window
    Rect uv;                    // 0..1 from the upper left
};

/// Takes in a shape of width x height bytes of coverage, whose outermost pixels are empty.
Place add(const uint8_t* coverage, int width, int height);
/// Another number once the places given before are void.
int generation();

/// Starts anew when there are too many sheets. Only between frames: a canvas may still refer to them.
void tidy();
/// Lets go of all sheets, for a window that closes.
void clear();

} // namespace GlyphSheets
