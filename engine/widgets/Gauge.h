#pragma once

#include "engine/scene/Node.h"

/// Shows a share between 0 and 100 percent, and can run to another one.
class Gauge : public Node {
public:
    /// What lies beyond 0 and 100 counts as these.
    void setPercentage(double percent);
    double getPercentage() const { return percent_; }
    /// Runs evenly to the share and then calls. Another run takes its place; the first one's call is dropped.
    void progressTo(double seconds, double percent, std::function<void()> done = {});

protected:
    virtual void changed() {}
    float share() const { return static_cast<float>(percent_ / 100); }

private:
    double percent_ = 0;
};
