/*
 * Holds a percentage and changes it at once or through a tagged run. Both ways go through
 * setPercentage(), which clamps the value and then calls changed(), the hook for subclasses.
 */
#include "engine/widgets/Gauge.h"

#include <cmath>

namespace {

constexpr int kProgress = -7302; // tag of the run

double whole(double percent)
{
    return percent > 0 ? std::min(percent, 100.0) : 0; // also for a division by zero
}

} // namespace

void Gauge::setPercentage(double percent)
{
    percent_ = whole(percent);
    changed();
}

void Gauge::progressTo(double seconds, double percent, std::function<void()> done,
                       std::function<void(double)> progress_func)
{
    stop(kProgress);
    if (seconds <= 0) {
        setPercentage(percent);
        if (done) done();
        return;
    }
    double target = whole(percent);
    auto step = [this, target, progress_func](double at) {
        setPercentage(at);
        if (progress_func && std::abs(at - target) > 1e-9) progress_func(at); // `end` tells the last one
    };
    auto end = [target, done, progress_func] {
        if (done) done();
        if (progress_func) progress_func(target);
    };
    // A gauge that is already at the target gets a run of 0 seconds, so `done` does not wait for a
    // movement nobody would see.
    run(sequence(progress(target == percent_ ? 0 : seconds, percent_, target, step), call(end)), kProgress);
}
