#pragma once

#include "engine/core/Value.h"
#include "src/SlotGameTheme/Common/ReelRecords.h"

/// How the reels of a board start, roll and stop: what its node carries as `reelSpinConfig`.
struct ReelSpinConfig {
    double spinMinCD = 0.2;         // least time from a spin's request to the first stop
    double stopDelay = 0.2;         // from column to column
    double speedUpTime = 10 / 60.0; // to full speed
    double maxSpeed = -2400;        // below 0, whichever way the reels turn
    double speedDownTime = 25 / 60.0;
    double downBounce = 10; // how far a column falls beyond its place
    double downBounceTime = 5 / 60.0;
    double extraReelTime = 0; // more time for a column that may still bring a feature

    /// Missing fields keep their defaults. Throws on values with which the reels could not turn.
    static ReelSpinConfig read(const Value& config);
    /// The speed that the player chose: 2 is twice as fast.
    static double speedFactor();

    ColumnSpinConfig start(double speedFactor) const;
    /// What is left of spinMinCD, `elapsed` seconds after the request.
    double leastTimeLeft(double elapsed) const { return spinMinCD > elapsed ? spinMinCD - elapsed : 0; }
    /// For a result that came `elapsed` after the request. `extraDelay` is what this column and those before
    /// it wait for suspense.
    ColumnStopConfig stop(int col, double elapsed, double extraDelay, double speedFactor, bool isTurbo) const;
};
