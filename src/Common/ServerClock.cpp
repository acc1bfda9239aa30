#include "src/Common/ServerClock.h"

#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"

#include <cmath>

namespace {

struct Base {
    double server = 0, local = 0; // seconds, at the moment of the reply

    void take(const Value& time)
    {
        constexpr double kEnd = 1e11; // a later time is damaged
        if (time.exists() && std::abs(time.toNumber()) < kEnd) *this = {time.toNumber(), Clock::wall()};
    }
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
    return ts.exists() ? ts.toNumber() - std::floor(now / 1000) : -1;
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

double ServerClock::getNewServerTime()
{
    return bases().other.milliseconds();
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
    auto whole = static_cast<long long>(seconds);
    std::string text = format("%02lld:%02lld", whole / 60 % 60, whole % 60);
    return ignoreHour ? text : format("%02lld:", whole / 3600) + text;
}
