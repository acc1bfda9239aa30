/*
 * Plays time in small slices and takes the network down and up between them. step() runs the
 * scenario and has plan() look at the messages just sent, which may set downAt_ and upAt_ for one
 * break at a time. Later slices carry the break out, even across calls of step().
 */
#include "tools/scenario/LineBreaker.h"

#include "engine/core/Clock.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <utility>

namespace {

constexpr double kShakyLatency = 0.1; // seconds, one way

} // namespace

LineBreaker::LineBreaker(Scenario& scenario, int breaks)
    : scenario_(scenario), breaks_(breaks), random_(static_cast<uint64_t>(Clock::wall()))
{
}

void LineBreaker::step(double seconds, double progress)
{
    constexpr double kSlice = kShakyLatency / 2;
    LocalNetwork& network = scenario_.server().network();
    // Half a slice less keeps rounding from adding one: 0.1 seconds are two slices of 0.05.
    for (double end = Clock::now() + seconds - kSlice / 2; Clock::now() < end;) {
        network.setDelay(isDone() ? 0 : kShakyLatency);
        scenario_.step(kSlice);
        plan(progress);
        if (!isBreaking_ || Clock::now() < downAt_) continue;
        isBreaking_ = Clock::now() < upAt_;
        network.setUp(!isBreaking_);
    }
}

void LineBreaker::plan(double progress)
{
    constexpr double kShowTime = 5, kLongestBreak = 8; // seconds
    for (const Value& message : std::exchange(scenario_.server().network().sent, {})) {
        if (isBreaking_ || begun_ == breaks_) return;
        std::string command = message[1].text();
        if (command == "keepalive" || command == "reconnect") continue;
        // With 10 breaks and 3 begun, the next is due from progress 0.35. Commands other than
        // batch_spin may set one off sooner, while begun_ is at most 2 ahead of progress *
        // breaks_.
        bool isDue = begun_ + 0.5 <= progress * breaks_;
        bool isAimedAt = command != "batch_spin" && begun_ <= progress * breaks_ + 2 && random_.chance(0.3);
        if (!isDue && !isAimedAt) continue;
        ++begun_;
        isBreaking_ = true;
        // Within two latencies the request or its reply is still on the way; the longer wait lets
        // the reply be shown first.
        downAt_ = Clock::now() + random_.between(0, random_.chance(0.6) ? 2 * kShakyLatency : kShowTime);
        upAt_ = downAt_ + random_.between(kShakyLatency, kLongestBreak);
    }
}
