#pragma once

#include <cstddef>
#include <vector>

/// How much of each pixel a shape covers (0..1), and what follows from it: soft edges and distances.
struct Mask {
    int width = 0, height = 0;
    std::vector<float> cover;

    Mask(int w, int h) : width(w), height(h), cover(static_cast<size_t>(w) * h) {}
    float& at(int x, int y) { return cover[static_cast<size_t>(y) * width + x]; }
    float at(int x, int y) const { return cover[static_cast<size_t>(y) * width + x]; }

    /// Softened as if seen out of focus; `size` is how far the edge spreads, in pixels.
    Mask blurred(double size) const;
    Mask grown(double pixels) const;
    /// Pixels from the shape's edge: positive outside, negative inside.
    Mask distance() const;
};
