#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <vector>

/// Which points of a scratch card are uncovered, one cell for each. Columns and rows count from 1.
class EraserMap {
public:
    /// Everything is covered. Only cells in the window count for the share.
    EraserMap(int width, int height, Rect window);

    /// Marks the square of this side whose lower left corner is the point. Returns the number of its cells on
    /// the card, including those marked before.
    int eraseSquare(Vec2 point, int side);
    /// Marks the disc around the point. Returns the number of newly uncovered cells in the window.
    int eraseDisc(Vec2 point, int radius);
    /// The window's uncovered cells.
    int countErased() const;
    double area() const { return window_.width * window_.height; }

private:
    uint8_t* cell(int column, int row);
    bool isInWindow(int column, int row) const;

    int width_, height_;
    Rect window_;
    std::vector<uint8_t> erased_;
};
