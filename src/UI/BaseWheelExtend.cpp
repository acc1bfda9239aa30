/*
 * Turns the wheel data into one chain of rotations whose sum ends at the wanted angle, then calls
 * back. Data changed during a spin leaves the turns already planned as they are.
 */
#include "src/UI/BaseWheelExtend.h"

#include <cmath>

BaseWheelExtend::BaseWheelExtend(const Value& wheelData, std::function<void()> stopped)
    : data_(wheelData.deepCopy()), stopped_(std::move(stopped))
{
}

void BaseWheelExtend::updateWheelData(const Value& changes)
{
    for (const auto& [field, value] : changes.fields()) data_.set(field, value);
}

/// Speeds up and slows down evenly. At full speed it turns a little longer than asked, until the way to the
/// end angle is right.
void BaseWheelExtend::start()
{
    Node& wheel = node();
    // At least 1, because the time at full speed is found by dividing by it.
    double way = data_["direction"].number(1) < 0 ? -1 : 1,
           speed = std::max(1.0, data_["maxSpeed"].number(600));
    double back = data_["upBounce"].number(), over = data_["downBounce"].number();
    bool misses = data_["enableFakeMiss"].boolean();
    double miss = misses ? data_["fakeMissAngle"].number() : 0;
    double speedUp = seconds("speedUpTime"), speedDown = seconds("speedDownTime");
    // An even ramp covers half the way of full speed: 600 degrees a second over 1 s gives 300.
    double rampUp = speed * speedUp / 2, rampDown = speed * speedDown / 2,
           full = speed * seconds("rotateTime");

    // From 0 to 72 with ramps of 300 each, 600 at full speed and no bounces: 72 - 1200 = -1128,
    // remainder -48, plus 360 is 312. The wheel turns 1512 degrees, four rounds and 72.
    double toEnd = (data_["endAngle"].number() - wheel.rotation()) * way - miss;
    double left = std::fmod(toEnd + back + over - rampUp - full - rampDown, 360);
    full += left < 0 ? left + 360 : left;

    auto rest = [this] {
        // Sets the exact angle, dropping the full rounds and any rounding error.
        node().setRotation(static_cast<float>(data_["endAngle"].number()));
        stopped_();
    };
    wheel.stopAll();
    wheel.run(sequence(
        delay(seconds("delayBeforeSpin")), turn(-back * way, seconds("upBounceTime"), ease::sineInOut),
        turn(rampUp * way, speedUp, ease::quadIn), turn(full * way, full / speed, ease::linear),
        turn(rampDown * way, speedDown, ease::quadOut),
        turn(-over * way, seconds("downBounceTime"), ease::sineInOut),
        delay(misses ? seconds("fakeMissDelayTime") : 0),
        turn(miss * way, misses ? seconds("fakeMissBounceTime") : 0, ease::sineInOut), call(rest)));
}

Action BaseWheelExtend::turn(double by, double time, ease::Curve curve)
{
    return eased(std::move(curve), rotateBy(time, static_cast<float>(by)));
}
