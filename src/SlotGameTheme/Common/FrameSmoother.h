#pragma once

#include <array>
#include <cstddef>

/// Spreads a long frame over those that follow it, so that reels don't leap. While frames are slow for long,
/// each counts as it is.
class FrameSmoother {
public:
    double smooth(double seconds);

private:
    std::array<double, 60> frames_{};
    size_t next_ = 0, count_ = 0;
    double sum_ = 0;
};
