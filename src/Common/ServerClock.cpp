/*
 * Keeps the server's time running between replies: each valid time is stored with the local
 * clock's reading, and later queries add the local time passed since. Two such bases exist side by
 * side, and the time left until a moment is measured against either.
 */
#include "src/Common/ServerClock.h"

#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"

#include <cmath>

namespace {

bool isTime(const Value& seconds)
{
    constexpr double kEnd = 1e11; // a later time is damaged
    return seconds.exists() && std::abs(seconds.toNumber()) < kEnd;
}

struct Base {
    double server = 0, local = 0; // seconds, at the moment of the reply

    void take(const Value& time)
    {
        // A missing or damaged time leaves the earlier base in force.
        if (isTime(time)) *this = {time.toNumber(), Clock::wall()};
    }
    // Zero means that no time has come yet. A server time of 1000 taken at local 50 gives
    // 1,003,000 at local 53.
    double milliseconds() const { return server == 0 ? 0 : (server + Clock::wall() - local) * 1000; }
};

struct Bases {
    Base usual, other;
};

Bases& bases()
{
    return Singles::get<Bases>();
}

double left(const Value& ts, double now)
{
    // Negative once the moment has passed; -1 also stands for an unusable time.
    return isTime(ts) ? ts.toNumber() - std::floor(now / 1000) : -1;
}

} // namespace

void ServerClock::onReply(const Value& reply)
{
    bases().usual.take(reply["server_time"]);
    bases().other.take(reply["server_time_new"]);
}

double ServerClock::lastReceived()
{
    return bases().usual.server;
}

double ServerClock::getServerTime()
{
    return bases().usual.milliseconds();
}

/// It goes like the first until the server tells it.
double ServerClock::getNewServerTime()
{
    const auto& [usual, other] = bases();
    return (other.server == 0 ? usual : other).milliseconds();
}

double ServerClock::getTsLeftTime(const Value& ts)
{
    return left(ts, getServerTime());
}

double ServerClock::getTsLeftTimeNew(const Value& ts)
{
    return left(ts, getNewServerTime());
}

std::string ServerClock::formatTime(double seconds, bool ignoreHour)
{
    auto whole = Value(seconds).integer();
    // 3725 seconds give "01:02:05", or "02:05" without the hour, which is dropped and not added to
    // the minutes.
    std::string text = format("%02d:%02d", static_cast<int>(whole / 60 % 60), static_cast<int>(whole % 60));
    return ignoreHour ? text : format("%02lld:", static_cast<long long>(whole / 3600)) + text;
}
