#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <vector>

/// The simulated opponent of a clash: his bananas and coins at each second of the round. The server draws the
/// curve of the bananas and sends it; the coins are for show, and the client computes them from the seed.
class ClashOpponent {
public:
    struct Point {
        double time; // seconds from the round's start
        double bananas;
        double coins = 0;
    };

    ClashOpponent() = default;
    /// From the `robot_` fields of a clash block: its lists, else its seed.
    static ClashOpponent buildRobotDataFromClash(const Value& block);
    static ClashOpponent generateRobotData(int64_t seed, double balance, double bet);

    const std::vector<Point>& curve() const { return curve_; }
    /// The latest point at this time; before the first, no bananas and the starting balance.
    Point at(double offset) const;
    /// The time of the last point with at most so many bananas; 0 when there is none.
    double getRobotRefreshTs(double count) const;

    /// What he shows in a round of this length: his final total as soon as no further point lies within it.
    Point standing(double offset, double roundTime) const;
    /// The time of his next change within the round.
    std::optional<double> getNextRobotUpdate(double offset, double roundTime) const;

private:
    void drawCoins(std::optional<int64_t> seed, double bet);

    std::vector<Point> curve_;
    double balance_ = 0;
};
