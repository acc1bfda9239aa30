#include "src/Network/HeartBeatControl.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace {

constexpr const char* kGroup = "HeartBeatControl";
constexpr double kPeriod = 5; // seconds

} // namespace

void HeartBeatControl::startHeartBeat()
{
    stopHeartBeat();
    TimerCallFunc::addLoopCallFunc([this] { beat(); }, kPeriod, kGroup);
}

void HeartBeatControl::stopHeartBeat()
{
    TimerCallFunc::unscheduleGroup(kGroup);
}

void HeartBeatControl::beat()
{
    const User& user = User::getInstance();
    if (user.isKickOff()) return stopHeartBeat();
    if (user.hasUserID()) Socket::getInstance().send("keepalive");
}
