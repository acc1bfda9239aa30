/*
 * Sends "keepalive" on a repeating timer and counts the beats since the latest reply. onReply()
 * compares that count with the server's clock to find out whether a reply in between was lost.
 */
#include "src/Network/HeartBeatControl.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/ReplyOrder.h"
#include "src/Network/Socket.h"

namespace {

constexpr const char* kGroup = "HeartBeatControl";
constexpr double kPeriod = 5; // seconds

} // namespace

HeartBeatControl::HeartBeatControl()
{
    // Beats that went down with the old connection must not count as missing on the new one.
    EventCenter::registerEvent(EVENTNAMES::NETWORK_STATE::CONNECTED, kGroup,
                               [](const Value&) { getInstance().beats_ = 0; });
    startHeartBeat();
}

void HeartBeatControl::startHeartBeat()
{
    // Without this, a second start would leave two loops running.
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
    // A kicked-off player ends the loop, while a missing user id only skips this beat.
    if (user.isKickOff()) return stopHeartBeat();
    if (!user.hasUserID()) return;
    ++beats_;
    Socket::getInstance().send("keepalive");
}

/// On a slow line, replies come late, but they still tell of each beat.
void HeartBeatControl::onReply(const Value& reply)
{
    double now = reply["server_time"].number(), before = std::exchange(serverTime_, now);
    // Two beats open and 10 seconds between the replies' server times exceed 7.5, so one is
    // missing. If the times are only 5 seconds apart, the replies are merely late.
    bool isOneMissing = std::exchange(beats_, 0) > 1 && now - before > 1.5 * kPeriod;
    if (isOneMissing) EventCenter::pushEvent(ReplyOrder::kOvertaken);
}
