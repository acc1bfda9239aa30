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
/// A counter that changes when earlier places become invalid.
int generation();

/// Sends the letters that wait, starts anew when there are too many sheets, and makes the next one ahead of
/// its need. Only between frames: a canvas may still refer to them.
void tidy();
/// Frees all sheets, when the window closes.
void clear();

} // namespace GlyphSheets
