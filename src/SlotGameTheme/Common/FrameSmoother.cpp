/*
 * Returns the mean of up to 60 recent frame times; above 1/30 s it empties the window and returns
 * the raw time.
 */
#include "src/SlotGameTheme/Common/FrameSmoother.h"

#include <algorithm>

double FrameSmoother::smooth(double seconds)
{
    sum_ += seconds - frames_[next_];
    frames_[next_] = seconds;
    next_ = (next_ + 1) % frames_.size();
    count_ = std::min(count_ + 1, frames_.size());
    double mean = sum_ / static_cast<double>(count_);
    if (mean <= 1 / 30.0) return mean;
    *this = {};
    return seconds;
}
