/*
 * Moves a light round the board by hiding one highlight and showing the next, timed by actions on
 * the highlights node. Idling and running both stop that node's actions first, so the later call
 * replaces the earlier one.
 */
#include "src/Systems/Advantisement/MarqueeLamp.h"

#include <numeric>
#include <utility>

void MarqueeLamp::light(bool isOn)
{
    highlights_.need("choose_" + std::to_string(currentBlock_)).setVisible(isOn);
}

void MarqueeLamp::advance()
{
    light(false);
    // Cells count from 1, so 8 % 8 + 1 leads back to 1.
    currentBlock_ = currentBlock_ % kCells + 1;
    light(true);
}

void MarqueeLamp::latticeLotteryIdle()
{
    highlights_.stopAll();
    light(true);
    highlights_.run(forever(sequence(delay(1), call([this] { advance(); }))));
}

void MarqueeLamp::latticeLotteryRun(int target, std::function<void()> stopped)
{
    auto at = [this](double seconds, std::function<void()> step) {
        highlights_.run(sequence(delay(seconds), call(std::move(step))));
    };
    highlights_.stopAll();
    double time = 0;
    for (double interval : intervalsOfRun(currentBlock_, target))
        at(std::exchange(time, time + interval), [this] { advance(); });
    at(time, std::move(stopped));
    constexpr int kBlinks = 3;
    // Even halves switch off and odd ones on, so the cell ends lit.
    for (int half = 0; half < 2 * kBlinks; ++half)
        at(time + 0.1 * half, [this, half] { light(half % 2 == 1); });
}

std::vector<double> MarqueeLamp::intervalsOfRun(int from, int to)
{
    constexpr int kRounds = 3;
    constexpr double kSeconds = 5, kFirst = 0.2, kSteady = 0.05, kLast = 0.3;
    // From 3 to 1 it is 24 + 6 = 30 steps, with ramps of 9.
    int steps = kRounds * kCells + (to - from + kCells) % kCells, ramp = steps * 3 / 10;
    std::vector<double> intervals(steps, kSteady);
    for (int step = 1; step <= ramp; ++step) {
        intervals[step - 1] = kFirst - (kFirst - kSteady) * step / ramp;
        intervals[steps - ramp + step - 1] = kSteady + (kLast - kSteady) * step / ramp;
    }
    double scale = kSeconds / std::accumulate(intervals.begin(), intervals.end(), 0.0);
    for (double& interval : intervals) interval *= scale;
    return intervals;
}
