#pragma once

#include "art/Paper.h"

#include <string>

/// The view behind a card's motif and behind a set's decorations.
struct Landscape {
    std::string land;    // hills, sea, tents, peaks, town, forest, dunes
    std::string disc;    // sun, moon
    std::string weather; // clouds, stars, sparkles, snow, rain
    Tint zenith, horizon, far, near, light;

    /// Fills the box. The skyline lies at `horizonAt` of its height; another seed gives another view.
    void paint(Paper& paper, Rect box, double horizonAt, uint64_t seed) const;
};
