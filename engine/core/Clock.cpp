/*
 * Derives every time from one lazily made state: now() is real time since that moment or the
 * virtual sum, and wall() is now() plus an offset. Setting the wall clock therefore changes the
 * offset alone and never disturbs now().
 */
#include "engine/core/Clock.h"

#include <chrono>
#include <ctime>
#include <optional>

namespace {

struct State {
    bool isVirtual = false;
    double passed = 0;     // virtual seconds since the start
    double wallOffset = 0; // wall minus now
    std::optional<int> zone;
    double start = Clock::real();
};

State& state()
{
    static State state = [] {
        // Sets start first, so now() is about 0 when the offset is measured.
        State fresh;
        auto wall = std::chrono::system_clock::now().time_since_epoch();
        fresh.wallOffset = std::chrono::duration<double>(wall).count();
        return fresh;
    }();
    return state;
}

} // namespace

double Clock::real()
{
    // C++'s steady clock stands still while the machine sleeps, and a player can set the system's.
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double Clock::now()
{
    State& s = state();
    return s.isVirtual ? s.passed : real() - s.start;
}

double Clock::wall()
{
    return now() + state().wallOffset;
}

int Clock::zone()
{
    if (state().zone) return *state().zone;
    time_t now = static_cast<time_t>(wall());
    tm local{};
    localtime_r(&now, &local);
    return static_cast<int>(local.tm_gmtoff);
}

void Clock::useVirtual(double wall)
{
    state().isVirtual = true;
    state().passed = 0;
    state().wallOffset = wall;
    // A fixed zone keeps local dates independent of the machine.
    state().zone = 0;
}

bool Clock::isVirtual()
{
    return state().isVirtual;
}

void Clock::advance(double seconds)
{
    // Has no effect on real time, and useVirtual() resets the sum.
    state().passed += seconds;
}

void Clock::setWall(double wall)
{
    // With now() at 30, a wall of 1000 gives the offset 970.
    state().wallOffset = wall - now();
}

void Clock::setZone(int seconds)
{
    state().zone = seconds;
}
