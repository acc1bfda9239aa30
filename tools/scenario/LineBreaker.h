#pragma once

#include "engine/core/Random.h"

class Scenario;

/// Breaks a scenario's connection a number of times during a long play: with a request or its reply on the
/// way, or while the reply is shown. Rare commands are aimed at, since chance would hardly meet them.
class LineBreaker {
public:
    LineBreaker(Scenario& scenario, int breaks);

    /// Lets time pass. The breaks keep pace with `progress`, which goes from 0 to 1.
    void step(double seconds, double progress);
    /// All breaks have happened, and the line is up again.
    bool isDone() const { return begun_ == breaks_ && !isBreaking_; }

private:
    void plan(double progress);

    Scenario& scenario_;
    const int breaks_;
    Random random_;
    int begun_ = 0;
    bool isBreaking_ = false;
    double downAt_ = 0, upAt_ = 0;
};
