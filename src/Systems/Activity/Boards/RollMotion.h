#pragma once

/// How a BaseReel rolls, in seconds and points. A speed below 0 points downwards.
struct RollMotion {
    double speedUpTime = 10 / 60.0, maxSpeed = -1800;
    double speedDownTime = 25 / 60.0, downBounce = 9, downBounceTime = 5 / 60.0;
};
