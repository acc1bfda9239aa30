#pragma once

#include "engine/core/Singles.h"
#include "engine/core/Value.h"

/// Tells the server every few seconds that the player is still there. Its replies bring the server's clock,
/// the day and a login elsewhere.
class HeartBeatControl : public Single<HeartBeatControl> {
public:
    /// The heartbeat starts with the first use of the instance.
    HeartBeatControl();

    void reset() { startHeartBeat(); }
    void startHeartBeat();
    void stopHeartBeat();

    /// What is new, the server tells in one reply only. Pushes ReplyOrder::kOvertaken when one is missing.
    void onReply(const Value& reply);

private:
    void beat();

    int beats_ = 0;         // over this connection, since the latest reply
    double serverTime_ = 0; // of that reply
};
