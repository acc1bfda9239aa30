/*
 * Notices that the server's day has changed and passes the news on once the player is free. Login
 * stores the first known day; keepalive replies and refreshed blocks are compared with it.
 * `announce` holds the news in `pending_`, and a timer leads through `flushUnlessBusy` to
 * `tryFlushPending`, which pushes the events. The ports give other code the same flush without the
 * check for a busy player.
 */
#include "src/Systems/CrossDay/CrossDayController.h"

#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Socket.h"
#include "src/Ports/CrossDay.h"
#include "src/Ports/HeaderFooter.h"

namespace {

/// Its end, as the server has told it.
Value currentDay()
{
    return DataCenter::get("user.next_today_begin");
}

} // namespace

const Feature<CrossDayController> crossDayFeature;

CrossDayController::CrossDayController()
{
    on("login", [this](const Value&) { knownDay_ = currentDay(); });
    on("keepalive", &CrossDayController::onKeepAlive);
    // The reply that told of the day was lost.
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value& blocks) {
        if (currentDay() != knownDay_) announce(blocks);
    });
    Ports::CrossDay::hasPending.provide(*this, &CrossDayController::hasPending);
    Ports::CrossDay::tryFlushPending.provide(*this, &CrossDayController::tryFlushPending);
    Ports::CrossDay::startEndToday.provide(*this, &CrossDayController::startEndToday);
    Ports::CrossDay::cancelEndToday.provide(*this, &CrossDayController::cancelEndToday);
}

void CrossDayController::reset()
{
    isDayOver_ = false;
    pending_ = {};
    // Neither a flush nor a delayed request of the old session may run after the reset.
    // `knownDay_` stays, as the next login overwrites it.
    TimerCallFunc::unscheduleGroup(*this);
}

/// In the next frame, when all controllers have stored their blocks of the reply. Later keepalives try again,
/// for a player who left the theme in which the news was held.
void CrossDayController::onKeepAlive(const Value& reply)
{
    bool isKnown = reply["next_today_begin"] && currentDay() == knownDay_; // from refreshed blocks
    // The exchange stands first so that each keepalive uses up the flag, whether or not it has a
    // `day_flag`. A day already announced from refreshed blocks is not announced again.
    if (std::exchange(isDayOver_, false) || (reply["day_flag"] && !isKnown)) return announce(reply);
    if (hasPending()) flushSoon();
}

void CrossDayController::announce(const Value& news)
{
    knownDay_ = currentDay();
    // A newer day replaces one that is still held, so listeners get just the latest.
    pending_ = news.deepCopy();
    flushSoon();
}

void CrossDayController::flushSoon()
{
    TimerCallFunc::addCallFunc([this] { flushUnlessBusy(); }, 0, *this, "flush");
}

void CrossDayController::flushUnlessBusy()
{
    auto theme = RunningTheme::get();
    bool isBusy = theme && (theme->isSpinOrFeatureState() || Ports::HeaderFooter::isEnterThemeLoading());
    if (!isBusy) tryFlushPending();
}

void CrossDayController::tryFlushPending(const Once<>& next)
{
    // `pending_` is emptied before the events go out, so a listener that flushes again finds
    // nothing and the news is not pushed twice.
    if (Value day = std::exchange(pending_, {})) {
        EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY, day);
        EventCenter::pushEvent(EVENTNAMES::SYSTEM::CROSS_DAY, day);
    }
    next();
}

void CrossDayController::startEndToday(double delay, bool withEvent)
{
    auto endToday = [this, withEvent] {
        Socket::getInstance().send("keepalive");
        isDayOver_ = withEvent;
    };
    // A second call restarts the delay instead of adding another request.
    cancelEndToday();
    TimerCallFunc::addCallFunc(endToday, delay, *this, "endToday");
}

void CrossDayController::cancelEndToday()
{
    TimerCallFunc::unscheduleFunc("endToday", *this);
}
