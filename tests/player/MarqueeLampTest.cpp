/*
 * Checks the intervals between the steps of a lamp's run: how many there are, their sum of five
 * seconds, and their length at the start, middle and end.
 */
#include "src/Systems/Advantisement/MarqueeLamp.h"

#include <gtest/gtest.h>
#include <numeric>

TEST(MarqueeLamp, runsFiveSecondsWhateverTheDistance)
{
    // The steps are 24 plus the way forward modulo 8: from 7 to 2 that is 3, hence 27.
    const struct {
        int from, to;
        size_t steps;
        double first, steady, last;
    } runs[] = {{3, 3, 24, 0.337, 0.094, 0.566},
                {7, 2, 27, 0.302, 0.083, 0.500},
                {1, 7, 30, 0.274, 0.075, 0.448},
                {5, 4, 31, 0.270, 0.074, 0.441}};
    for (const auto& run : runs) {
        auto intervals = MarqueeLamp::intervalsOfRun(run.from, run.to);
        ASSERT_EQ(intervals.size(), run.steps);
        EXPECT_NEAR(std::accumulate(intervals.begin(), intervals.end(), 0.0), 5, 1e-9);
        EXPECT_NEAR(intervals.front(), run.first, 0.001);
        EXPECT_NEAR(intervals[run.steps / 2], run.steady, 0.001);
        EXPECT_NEAR(intervals.back(), run.last, 0.001);
    }
}
