#pragma once

#include "engine/scene/Node.h"

#include <functional>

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

/// Base of the components that roll numbers on their label: moves them so many times a second.
class NumberRoll : public Component {
public:
    bool isRolling() const { return rolls_; }
    void update(double seconds) final;

protected:
    void startRoll();
    void endRoll();
    virtual void tick() = 0;

    int nrSecFrame = 25;

private:
    bool rolls_ = false;
    double wait_ = 0;
};
