#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

/// Tells the game that the server's day has changed: EVENTNAMES::LOBBY::REFRESH_DAY, then SYSTEM::CROSS_DAY,
/// both with the reply that tells of it. During a spin or a feature the news waits until that is over.
class CrossDayController : public Controller, public Single<CrossDayController> {
public:
    CrossDayController();

    bool hasPending() const { return pending_.exists(); }
    /// Pushes the events that were held, if any, and calls `next`.
    void tryFlushPending(const Once<>& next = {});

    /// After the delay the server is asked for the new day. With `withEvent` the events follow its reply even
    /// when that has no `day_flag`.
    void startEndToday(double delay, bool withEvent);
    void cancelEndToday();

    void reset() override;

private:
    void onKeepAlive(const Value& reply);
    void announce(const Value& news);
    void flushSoon();
    void flushUnlessBusy();

    Value pending_, knownDay_;
    bool isDayOver_ = false; // the next keepalive announces a new day, whatever it says
};
