/*
 * Times work and prints it as aligned rows: best() keeps the least disturbed run, or 1e9 when
 * there are none, and row() adds a second figure and the ratio when other is above 0.
 */
#pragma once

#include "engine/core/Clock.h"

#include <algorithm>
#include <cstdio>
#include <functional>

/// The shortest of several runs, in seconds.
inline double best(int runs, const std::function<void()>& work)
{
    double shortest = 1e9;
    for (int i = 0; i < runs; ++i) {
        double start = Clock::real();
        work();
        shortest = std::min(shortest, Clock::real() - start);
    }
    return shortest;
}

inline void row(const char* what, double ours, const char* unit, double other = 0, const char* name = "")
{
    printf("%-44s %9.3f %-3s", what, ours, unit);
    if (other > 0) printf("  %9.3f %-3s %-10s x %.1f", other, unit, name, other / ours);
    printf("\n");
}
