#pragma once

#include "engine/core/Geometry.h"

/// What the player can see, in design points, and how it lies in the window. Portrait, 720 points wide.
namespace Screen {

enum class Fit {
    Width, // 720 points fill the window's width; the height follows its shape
    All    // the whole design of 720 x 1470 fits; bars fill the rest
};

constexpr float kDesignWidth = 720, kDesignHeight = 1470;

float width();
float height();
inline Vec2 center()
{
    return {width() / 2, height() / 2};
}
inline Rect bounds()
{
    return {0, 0, width(), height()};
}

/// The window has a new shape. Tells the listeners when what can be seen changes.
void setWindow(int pixelsWide, int pixelsHigh);
void setFit(Fit fit);
/// In a window too wide for this height, the picture keeps it and stands in the middle. 0 by default.
void setLeastHeight(float points);
Size window();
/// The part of the window that the game fills, in whole pixels from its upper left.
Rect pixels();
/// From a place in the window to design points.
Vec2 fromWindow(float x, float y);

} // namespace Screen
