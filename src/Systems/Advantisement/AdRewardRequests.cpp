#include "src/Systems/Advantisement/AdRewardRequests.h"

#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Model/User.h"

#include <cmath>

AdRewardRequests::AdRewardRequests()
{
    on("get_reward_from_ads", [this](const Value& reply) { unanswered_.erase(reply["watch_id"].number()); });
    on("login", [this](const Value&) {
        int64_t user = User::getInstance().getUserID();
        if (std::exchange(userId_, user) != user) unanswered_.clear();
    });
}

void AdRewardRequests::send(const std::string& dialogType, Once<Prize> answered)
{
    constexpr double kRepeatAfter = 5; // seconds
    latestId_ = std::max(latestId_ + 1, std::floor(ServerClock::getNewServerTime()));
    unanswered_[latestId_] = dialogType;
    claim_.send({{"type", dialogType}, {"watch_id", latestId_}}, std::move(answered));
    TimerCallFunc::addLoopCallFunc([this] { repeatUnanswered(); }, kRepeatAfter, *this, "repeat");
}

void AdRewardRequests::repeatUnanswered()
{
    if (unanswered_.empty()) return TimerCallFunc::unscheduleFunc("repeat", *this);
    if (waiting() || !Socket::getInstance().hasLoginBefore()) return;
    const auto& [id, dialogType] = *unanswered_.begin();
    Socket::getInstance().send("get_reward_from_ads", {{"type", dialogType}, {"watch_id", id}});
}
