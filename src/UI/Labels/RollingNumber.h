#pragma once

#include <cstdint>

/// A number on its way to another, in steps that differ a little, so that its digits look alive.
class RollingNumber {
public:
    double value = 0, end = 0;

    void set(double number) { value = end = number; }
    /// Reaches `target` in about so many steps, each of at least 1.
    void aim(double target, double steps);
    bool hasArrived() const { return value == end; }
    void step();

private:
    double offset_ = 0;
    int64_t jitter_ = 0;
};
