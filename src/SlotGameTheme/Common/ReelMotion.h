#pragma once

#include "src/SlotGameTheme/Common/ReelRecords.h"

/// The speed of a reel over time, as a queue of ramps. The distance covered does not depend on the frame
/// rate.
class ReelMotion {
public:
    explicit ReelMotion(int col) : col_(col) { queue_.reserve(8); }

    void add(ReelAction action) { queue_.push_back(std::move(action)); }
    void clear();

    /// Takes the next part out of the queue when none runs; false when there is none.
    bool begin();
    /// Returns the distance that the running part covers, and subtracts the time it used from `seconds`.
    double advance(double& seconds);
    /// Call after advance(): runs the part's end callback if the part is over.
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
