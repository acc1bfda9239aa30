#pragma once

#include <cstdint>

/// All randomness comes from here, so that a seed repeats a run.
class Random {
public:
    explicit Random(uint64_t seed) : state_(seed) {}

    /// 0 <= result < 1
    double real();
    /// first <= result <= last
    int64_t whole(int64_t first, int64_t last);
    double between(double low, double high) { return low + (high - low) * real(); }
    bool chance(double probability) { return real() < probability; }

    /// The game's own generator. Seeded by the clock unless a run asks for a seed.
    static Random& shared();
    static void seed(uint64_t seed);

private:
    uint64_t next();

    uint64_t state_;
};
