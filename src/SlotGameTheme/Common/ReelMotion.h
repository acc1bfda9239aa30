#pragma once

#include "src/SlotGameTheme/Common/ReelRecords.h"

/// The speed of a reel over time: a queue of ramps. How far they lead does not depend on the length of the
/// frames.
class ReelMotion {
public:
    explicit ReelMotion(int col) : col_(col) { queue_.reserve(8); }

    void add(ReelAction action) { queue_.push_back(std::move(action)); }
    void clear();

    /// Takes the next part out of the queue when none runs; false when there is none.
    bool begin();
    /// The distance of the running part in these seconds, which become what it left of them.
    double advance(double& seconds);
    /// After advance(): tells that the part is over, if it is.
    void end();

    bool isActing() const { return isActing_; }
    bool isGainingSpeed() const { return isActing_ && acceleration_ != 0; }
    double speed() const { return speed_; }
    void setSpeed(double speed) { speed_ = speed; }

private:
    double move(double seconds);
    void prepare();

    int col_;
    std::vector<ReelAction> queue_;
    ReelAction action_;
    double time_ = 0, speed_ = 0, acceleration_ = 0;
    bool isActing_ = false, isPrepared_ = false, isOver_ = false;
};
