#pragma once

#include "art/Paper.h"

#include <string>

/// The view behind a card's motif and behind a set's decorations.
struct Landscape {
    std::string land;    // hills, sea, tents, peaks, town, forest, dunes
    std::string disc;    // sun, moon
    std::string weather; // clouds, stars, sparkles, snow, rain
    Tint zenith, horizon, far, near, light;

    /// Fills the box. The skyline lies at `horizonAt` of its height, sun or moon at `discAt` of its width
    /// from one of its sides. Another seed gives another view.
    void paint(Paper& paper, Rect box, double horizonAt, uint64_t seed, double discAt = 0.17) const;
};
