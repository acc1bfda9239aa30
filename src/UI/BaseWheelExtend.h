#pragma once

#include "engine/scene/Node.h"

/// Spins the node that it is attached to like a wheel of fortune, and brings it to rest at an angle:
///
///     spinner_ = disc.attach(std::make_shared<BaseWheelExtend>(config["wheel_data"], [this] { onStop(); }));
///     spinner_->updateWheelData({{"endAngle", 72}});
///     spinner_->start();
///
/// The data: seconds `delayBeforeSpin`, `upBounceTime`, `speedUpTime`, `rotateTime` (at full speed),
/// `speedDownTime` and `downBounceTime`; degrees `upBounce` (it draws back first), `downBounce` (it
/// overshoots) and `endAngle`; `maxSpeed` in degrees a second; `direction` 1 is clockwise, -1 the other way.
/// With `enableFakeMiss` it first rests `fakeMissAngle` degrees before the end, for `fakeMissDelayTime`
/// seconds, and then moves on in `fakeMissBounceTime`.
class BaseWheelExtend : public Component {
public:
    BaseWheelExtend(const Value& wheelData, std::function<void()> stopped);

    /// Changes only the given fields.
    void updateWheelData(const Value& changes);
    /// Starts the spin, replacing any other rotation of the node. `stopped` is called once for each start.
    void start();

private:
    double seconds(const char* field) const { return std::max(0.0, data_[field].number()); }
    Action turn(double by, double time, ease::Curve curve);

    Value data_;
    std::function<void()> stopped_;
};
