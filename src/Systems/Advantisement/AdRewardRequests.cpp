/*
 * Keeps a list of unanswered advert requests in device storage and works it off from the oldest. A
 * new request gets its id, is stored, starts the repeat timer and goes out through one of two
 * claims, chosen by its type. Replies come back through one handler, which strikes the oldest
 * stored request of the same command; until then the timer sends it again. Declined offers are
 * counted apart, so that an empty reply to one of them does not strike a watched advert.
 */
#include "src/Systems/Advantisement/AdRewardRequests.h"

#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Systems/Advantisement/AdvantisementConfig.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"

#include <cmath>

namespace {

constexpr const char* kUnansweredAdverts = "unanswered_adverts"; // a list of requests, the oldest first
constexpr const char *kRewardCommand = "get_reward_from_ads", *kTimeBonusCommand = "collect_cash_bonus";

bool isForTimeBonus(const Value& request)
{
    return request["type"] == AdvantisementConfig::dialogType::cash_bonus;
}

std::string_view rewardCommandOf(const Value& request)
{
    return isForTimeBonus(request) ? kTimeBonusCommand : kRewardCommand;
}

} // namespace

AdRewardRequests::AdRewardRequests()
{
    for (const char* command : {kRewardCommand, kTimeBonusCommand})
        on(command, [this, command](const Value& reply) { onReply(command, reply); });
    // Replies to offers declined over the old connection can no longer come. Left standing, the
    // count would swallow an empty reply that belongs to a stored request.
    onEvent(EVENTNAMES::NETWORK_STATE::CONNECTED, [this](const Value&) { declined_ = 0; });
    on("login", [this](const Value&) { repeatFromNowOn(); });
    on("reconnect", [this](const Value&) { repeatOldest(); });
}

bool AdRewardRequests::waiting() const
{
    return claim_.waiting() || TimeBonusControl::getInstance().isClaiming();
}

bool AdRewardRequests::isUnanswered(const std::string& dialogType) const
{
    Value requests = libMM::getTableForKey(kUnansweredAdverts);
    for (const Value& request : requests.list())
        if (request["type"].text() == dialogType) return true;
    return false;
}

void AdRewardRequests::send(const Value& request, Once<Prize> answered)
{
    // Ids rise even within one second: at server time 1000.7 the first is 1000 and the next 1001.
    // The id is stored with the request, so a repeat bears the same one.
    latestId_ = std::max(latestId_ + 1, std::floor(ServerClock::getNewServerTime()));
    request.set("watch_id", latestId_);
    Value requests = libMM::getTableForKey(kUnansweredAdverts);
    requests.add(request);
    libMM::setTableForKey(kUnansweredAdverts, requests);
    repeatFromNowOn();

    // Before the first login the request just stays in the list, and the login handler starts the
    // repeats.
    if (!Socket::getInstance().hasLoginBefore()) return;
    if (isForTimeBonus(request)) return TimeBonusControl::getInstance().claim(request, std::move(answered));
    claim_.send(request, std::move(answered));
}

void AdRewardRequests::sendDeclined(const std::string& dialogType)
{
    if (Socket::getInstance().isConnected()) ++declined_;
    Socket::getInstance().send(kRewardCommand, {{"type", dialogType}, {"close", 1}});
}

/// A reply names no advert. It counts for the oldest, also when it pays nothing: that would otherwise be
/// asked for again and again. Only a declined offer, which a server may answer or not, can have such a reply,
/// too.
void AdRewardRequests::onReply(std::string_view command, const Value& reply)
{
    if (command == kRewardCommand && declined_ > 0 && Rewards::paid(reply).empty()) {
        --declined_;
        return;
    }
    Value requests = libMM::getTableForKey(kUnansweredAdverts);
    for (size_t place = 1; place <= requests.length(); ++place) {
        // Places count from 1. With a cash bonus at 1 and a marquee advert at 2, a reply to
        // `get_reward_from_ads` passes over 1 and removes 2.
        if (rewardCommandOf(requests[static_cast<int>(place)]) != command) continue;
        requests.removeItem(place);
        return libMM::setTableForKey(kUnansweredAdverts, requests);
    }
}

void AdRewardRequests::repeatFromNowOn()
{
    constexpr double kRepeatAfter = 5; // seconds
    TimerCallFunc::addLoopCallFunc([this] { repeatOldest(); }, kRepeatAfter, *this, "repeat");
}

void AdRewardRequests::repeatOldest()
{
    if (waiting() || !Socket::getInstance().hasLoginBefore()) return;
    Value oldest = libMM::getTableForKey(kUnansweredAdverts)[1];
    // The list is empty, so the timer stops; the next send() starts it again.
    if (!oldest.isTable()) return TimerCallFunc::unscheduleFunc("repeat", *this);
    isForTimeBonus(oldest) ? TimeBonusControl::getInstance().repeatClaim(oldest) : claim_.repeat(oldest);
}
