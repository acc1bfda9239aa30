#pragma once

#include "engine/scene/Node.h"

/// Shows a share between 0 and 100 percent, and can run to another one.
class Gauge : public Node {
public:
    /// The value is clamped to 0..100.
    void setPercentage(double percent);
    double getPercentage() const { return percent_; }
    /// Animates linearly to the percentage, then calls `done`. A new call replaces the animation and drops
    /// its callbacks. `progress_func` gets the percentage of each frame, the last one after `done`; it is not
    /// called when `seconds` is 0.
    void progressTo(double seconds, double percent, std::function<void()> done = {},
                    std::function<void(double)> progress_func = {});

protected:
    virtual void changed() {}
    float share() const { return static_cast<float>(percent_ / 100); }

private:
    double percent_ = 0;
};
