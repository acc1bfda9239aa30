#pragma once

#include "engine/scene/Node.h"

#include <vector>

/// The light that goes round the marquee board. It shows one of its node's children `choose_1` to `choose_8`.
class MarqueeLamp {
public:
    static constexpr int kCells = 8;

    explicit MarqueeLamp(Node& highlights) : highlights_(highlights) {}

    /// One cell a second, until the next run.
    void latticeLotteryIdle();
    /// Runs three rounds and on to the cell, where it blinks. `stopped` is called as the blinking begins.
    void latticeLotteryRun(int target, std::function<void()> stopped);
    /// The seconds that the lamp rests after each step of a run: it speeds up, holds its pace, and slows
    /// down.
    static std::vector<double> intervalsOfRun(int from, int to);

private:
    void light(bool isOn);
    void advance();

    Node& highlights_;
    int currentBlock_ = 1;
};
