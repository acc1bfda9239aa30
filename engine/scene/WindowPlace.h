#pragma once

#include "engine/core/Geometry.h"

#include <optional>
#include <string>
#include <vector>

/// Where a window stands on the desktop, whose points count from the upper left.
struct WindowPlace {
    Rect area; // from the frame's corner; the size is that of the picture, without frame and title bar
    bool isMaximised = false;

    /// In the middle. Where there is not enough room, it is smaller in the same shape.
    static WindowPlace inMiddle(const Rect& display, Size size);
    /// In the middle, and as high as there is room. The width lies between that of the design's shape and the
    /// widest that shows anything more, and is the design's own where both allow it.
    static WindowPlace first(const Rect& display, float widestShape);
    /// From text(); nothing when the text is none.
    static std::optional<WindowPlace> read(const std::string& text);
    std::string text() const;

    /// Moved and cut so that it lies on one of the displays, in the middle of the first when its own is gone.
    /// Each display, of which there is at least one, is given by the room that it has for windows.
    WindowPlace within(const std::vector<Rect>& displays) const;
};
