#pragma once

#include <array>
#include <cstddef>

/// Spreads a long frame's time over the next frames, so that reels don't jump. Lasting slowness is not
/// smoothed.
class FrameSmoother {
public:
    double smooth(double seconds);

private:
    std::array<double, 60> frames_{};
    size_t next_ = 0, count_ = 0;
    double sum_ = 0;
};
