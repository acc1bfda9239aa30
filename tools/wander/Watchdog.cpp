/*
 * Each second of processor time raises a signal, whose handler checks peak memory and whether the
 * game clock has moved, and past a limit prints the call stack and exits with status 1.
 */
#include "tools/wander/Watchdog.h"

#include "engine/core/CallStack.h"
#include "engine/core/Clock.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <sys/resource.h>
#include <sys/time.h>

namespace {

constexpr int kPeriod = 1;            // seconds of the processor's time, so a busy machine changes nothing
constexpr int kMostPeriods = 40;      // for a frame
constexpr long kMostMemory = 4 << 20; // KiB

double latestFrame = -1;
int periods = 0;

[[noreturn]] void bark(const char* what)
{
    fprintf(stderr, "\n%s\n%s", what, CallStack::now().c_str());
    std::_Exit(1);
}

void look(int)
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    if (usage.ru_maxrss > kMostMemory) bark("the program takes endless memory");
    // The first tick at a new clock value counts 0, so the 41st after it ends the program.
    periods = latestFrame == Clock::now() ? periods + 1 : 0;
    latestFrame = Clock::now();
    if (periods > kMostPeriods) bark("a frame takes endless time");
}

void setTimer(int seconds)
{
    itimerval timer{{seconds, 0}, {seconds, 0}};
    setitimer(ITIMER_PROF, &timer, nullptr);
}

} // namespace

Watchdog::Watchdog()
{
    struct sigaction action {};
    action.sa_handler = look;
    // Otherwise a tick could make a blocking system call fail with EINTR.
    action.sa_flags = SA_RESTART;
    sigaction(SIGPROF, &action, nullptr);
    setTimer(kPeriod);
}

Watchdog::~Watchdog()
{
    // Zero disarms the timer, while the handler stays installed.
    setTimer(0);
}
