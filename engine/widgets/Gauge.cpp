#include "engine/widgets/Gauge.h"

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

void Gauge::progressTo(double seconds, double percent, std::function<void()> done)
{
    stop(kProgress);
    if (seconds <= 0) {
        setPercentage(percent);
        if (done) done();
        return;
    }
    run(sequence(progress(seconds, percent_, whole(percent), [this](double at) { setPercentage(at); }),
                 call([done = std::move(done)] {
                     if (done) done();
                 })),
        kProgress);
}
