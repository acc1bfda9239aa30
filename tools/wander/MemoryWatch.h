#pragma once

#include <array>
#include <vector>

/// Throws when more and more is kept while somebody plays.
class MemoryWatch {
public:
    void look();

private:
    static constexpr int kKinds = 4;
    using Counts = std::array<double, kKinds>;
    static Counts countNow();
    void compare() const;

    std::vector<Counts> least_; // of each stretch of time
    double stretchEnds_ = 0;
};
