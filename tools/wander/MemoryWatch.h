#pragma once

#include <array>
#include <vector>

/// Detects leaks: throws when object counts keep growing during play.
class MemoryWatch {
public:
    void look();

private:
    static constexpr int kKinds = 4;
    using Counts = std::array<double, kKinds>;
    static Counts countNow();
    void compare();

    std::vector<Counts> least_; // the minimum counts of each period
    double stretchEnds_ = 0;
    std::array<int, kKinds> growing_{};
};
