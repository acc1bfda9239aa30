#include "src/Systems/Lobby/TimeBonusControl.h"

#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/UI/Banner.h"

#include <algorithm>

namespace {

constexpr const char* kCommand = "collect_time_bonus";
constexpr const char* kBlock = "user.time_bonus"; // `next_ts` and `interval`, in seconds

} // namespace

TimeBonusControl::TimeBonusControl()
{
    on(kCommand, &TimeBonusControl::onCollect);
    for (const char* command : {"enter_lobby", "enter_theme"}) on(command, &TimeBonusControl::onBalance);
}

double TimeBonusControl::secondsLeft() const
{
    return std::max(0.0, ServerClock::getTsLeftTimeNew(DataCenter::get(kBlock)["next_ts"]));
}

double TimeBonusControl::share() const
{
    double interval = DataCenter::get(kBlock)["interval"].number();
    return interval > 0 ? std::clamp(1 - secondsLeft() / interval, 0.0, 1.0) : 1;
}

void TimeBonusControl::collect(Node& from)
{
    if (collect_.waiting()) return;
    if (secondsLeft() > 0)
        return Banner::show("Free coins in " + ServerClock::formatTime(secondsLeft()) + "!");
    collect_.send(kCommand, Value::table(),
                  {[from = Handle<Node>(from)](double coins) {
                       if (from)
                           RewardFlight::flyCoinsOnButton(*from, coins);
                       else
                           User::getInstance().addCoins(coins);
                   },
                   [] {
                       Banner::show("The bonus could not be collected. Please try again.");
                       LobbyControl::getInstance().refreshBalance(); // it may have been paid
                   }});
}

/// The bonus may be in this balance already: then it is not the player's to add.
void TimeBonusControl::onBalance(const Value& reply)
{
    if (!reply["coins"].exists() || !collect_.waiting()) return;
    collect_.take().cancel();
    LobbyControl::getInstance().refreshBalance();
}

void TimeBonusControl::onCollect(const Value& reply)
{
    if (reply["time_bonus"].exists())
        DataCenter::updateUserData("time_bonus", reply["time_bonus"].deepCopy());
    double coins = reply["win"].number();
    if (coins > 0 && collect_.waiting()) return collect_.finish(coins);
    // A reply that came late or twice, or the first one was lost and paid all the same.
    collect_.take().cancel();
    LobbyControl::getInstance().refreshBalance();
}
