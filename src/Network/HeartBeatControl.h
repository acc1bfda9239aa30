#pragma once

#include "engine/core/Singles.h"

/// Tells the server every few seconds that the player is still there. Its replies bring the server's clock,
/// the day and a login elsewhere.
class HeartBeatControl : public Single<HeartBeatControl> {
public:
    /// The heartbeat starts with the first use of the instance.
    HeartBeatControl() { startHeartBeat(); }

    void reset() { startHeartBeat(); }
    void startHeartBeat();
    void stopHeartBeat();

private:
    void beat();
};
