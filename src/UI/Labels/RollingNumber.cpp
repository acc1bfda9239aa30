/*
 * Steps a number towards its end and cuts off the overshoot.
 */
#include "src/UI/Labels/RollingNumber.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

void RollingNumber::aim(double target, double steps)
{
    end = target;
    // From 0 to 1000 in 30 steps this is 33, with a jitter of up to 6 either way, too little to
    // turn a step around.
    offset_ = std::floor((end - value) / std::max(1.0, steps));
    if (std::abs(offset_) < 1) offset_ = 1;
    jitter_ = static_cast<int64_t>(std::min(std::abs(offset_) * 0.2, 1e18));
}

void RollingNumber::step()
{
    if (hasArrived()) return;
    double before = value;
    value += offset_;
    if (jitter_ > 0) value += static_cast<double>(Random::shared().whole(-jitter_, jitter_));
    bool isStuck = value == before; // above 2^53, a small step is lost to rounding
    if (isStuck || (offset_ > 0 ? value > end : value < end)) value = end;
}
