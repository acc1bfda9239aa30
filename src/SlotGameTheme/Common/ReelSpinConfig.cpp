/*
 * Turns a board's speeds and times into the start and stop records of single columns. The player's
 * factor multiplies speeds and divides most times, but spinMinCD and the extra delay stay as they
 * are.
 */
#include "src/SlotGameTheme/Common/ReelSpinConfig.h"

#include "engine/io/Store.h"

#include <stdexcept>

ReelSpinConfig ReelSpinConfig::read(const Value& config)
{
    ReelSpinConfig spin;
    const std::pair<const char*, double*> fields[] = {
        {"spinMinCD", &spin.spinMinCD},           {"stopDelay", &spin.stopDelay},
        {"speedUpTime", &spin.speedUpTime},       {"maxSpeed", &spin.maxSpeed},
        {"speedDownTime", &spin.speedDownTime},   {"downBounce", &spin.downBounce},
        {"downBounceTime", &spin.downBounceTime}, {"extraReelTime", &spin.extraReelTime}};
    for (const auto& [name, field] : fields) *field = config[name].number(*field);
    // Stated as what must hold, so that a NaN is refused too.
    bool turns =
        spin.maxSpeed < 0 && spin.speedUpTime > 0 && spin.speedDownTime > 0 && spin.downBounceTime > 0;
    if (!turns) throw std::runtime_error("reelSpinConfig: reels cannot turn with these speeds and times");
    return spin;
}

double ReelSpinConfig::speedFactor()
{
    return std::max<double>(1, static_cast<double>(Store::shared().integer("theme_reel_speed", 1)));
}

ColumnSpinConfig ReelSpinConfig::start(double speedFactor) const
{
    return {.maxSpeed = maxSpeed * speedFactor, .speedUpTime = speedUpTime / speedFactor};
}

ColumnStopConfig ReelSpinConfig::stop(int col, double elapsed, double extraDelay, double speedFactor,
                                      bool isTurbo) const
{
    // Not divided by the speed factor, so the landing time can fall below 0: at factor 2 the
    // default gives 25/120 - 20/60 = -0.125. ReelCore::normalStop2() raises that to 0.05.
    constexpr double kTurboGain = 20 / 60.0;
    // For column 3 at factor 2, 0.05 s after the request, the defaults give 0.15 + 2 * 0.2 / 2 =
    // 0.35 s plus extraDelay.
    return {.stopDelay = leastTimeLeft(elapsed) + (col - 1) * stopDelay / speedFactor + extraDelay,
            .downBounce = downBounce,
            .downBounceTime = downBounceTime / speedFactor,
            .speedDownTime = speedDownTime / speedFactor - (isTurbo ? kTurboGain : 0),
            .maxSpeed = maxSpeed * speedFactor,
            .turbo = isTurbo};
}
