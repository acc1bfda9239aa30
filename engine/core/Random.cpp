/*
 * Scrambles a counter into 64-bit numbers, from which real() and whole() draw, so equal seeds give
 * equal sequences.
 */
#include "engine/core/Random.h"

#include <chrono>

uint64_t Random::next() // splitmix64
{
    uint64_t z = state_ += 0x9e3779b97f4a7c15ull;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ull;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebull;
    return z ^ (z >> 31);
}

double Random::real()
{
    // The top 53 bits fill a double exactly, so the result stays below 1.
    return static_cast<double>(next() >> 11) * 0x1p-53;
}

int64_t Random::whole(int64_t first, int64_t last)
{
    if (last <= first) return first;
    return first + static_cast<int64_t>(real() * static_cast<double>(last - first + 1));
}

Random& Random::shared()
{
    static Random random(static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

void Random::seed(uint64_t seed)
{
    shared() = Random(seed);
}
