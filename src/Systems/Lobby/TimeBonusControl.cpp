/*
 * Answers how long the player still has to wait for the free coins and claims them. The times come
 * from one record in DataCenter, which `keepTime` replaces when a reply brings a new one.
 */
#include "src/Systems/Lobby/TimeBonusControl.h"

#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Lobby.h"

#include <algorithm>

namespace {

constexpr const char* kTimeBonus = "user.time_bonus"; // `next_ts` and `interval`, in seconds

} // namespace

const Feature<TimeBonusControl> timeBonusFeature;

TimeBonusControl::TimeBonusControl()
{
    Ports::Lobby::secondsToFreeCoins.provide(*this, &TimeBonusControl::secondsLeft);
}

double TimeBonusControl::interval() const
{
    return DataCenter::get(kTimeBonus)["interval"].number();
}

double TimeBonusControl::secondsLeft() const
{
    return std::max(0.0, ServerClock::getTsLeftTimeNew(DataCenter::get(kTimeBonus)["next_ts"]));
}

double TimeBonusControl::share() const
{
    // With an interval of 7200 and 1800 seconds left this gives 0.75; an interval of 0 counts as a
    // wait that is over.
    return interval() > 0 ? std::clamp(1 - secondsLeft() / interval(), 0.0, 1.0) : 1;
}

void TimeBonusControl::collect(Node& from)
{
    if (collect_.waiting()) return;
    collect_.send({}, [from = Handle<Node>(from)](const Prize& prize) {
        if (from) prize.flyFrom(*from);
    });
}

void TimeBonusControl::keepTime(const Value& reply)
{
    if (reply["time_bonus"].isTable()) DataCenter::set(kTimeBonus, reply["time_bonus"].deepCopy());
}
