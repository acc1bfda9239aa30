/*
 * Pairs fixed advert ids with the conditions for showing them, in a head list and a tail list. The
 * conditions are stored as callables, so building the table asks none of them and a caller gets
 * the answer of the moment. The last tail entry relies on the two helpers above the table, which
 * work out whether a new player still lacks a pass.
 */
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/BonusCenter.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

#include <cmath>

namespace ActivityTables {

namespace {

/// The hub cannot be asked, since it is in the middle of taking in the day's records.
bool isOpenByItsState(std::string_view name)
{
    int id = ActivityQueries::getActivityID(name);
    Value state = DataCenter::get("user.activity_data." + std::to_string(id));
    double end = state["end_time"].number(state["end_ts"].number());
    // The first lobby record of this type with an end above 0 fills in for a state that has none;
    // after that, no later record can replace it.
    for (const Value& record : DataCenter::get("user.daily_config.lobby_display").list())
        if (end <= 0 && record["type"] == id) end = record["end_time"].number();
    return !state.empty() && ServerClock::getTsLeftTime(end) > 0 &&
           ActivityQueries::isActivityUnlockedByName(name);
}

bool isNewPlayerWithoutPass()
{
    if (Services::value("MissionPassControl.getMissionPassState").number() > 0) return false;
    if (isOpenByItsState("pass_rush_offer_triple") || isOpenByItsState("mission_pass_season")) return false;
    Value registered = DataCenter::get("user.flogin");
    // A past time has a negative time left, hence the minus sign. A started day counts as a whole
    // one: 200000 seconds ago is 2.31 days and gives 3.
    double days = registered.isNumber() ? std::ceil(-ServerClock::getTsLeftTime(registered) / 86400)
                                        : User::getInstance().getRegisterDays();
    return days <= 7 && User::getInstance().getLevel() >= 2;
}

} // namespace

// Built once, on the first call; later calls return the same table.
const FixedAdverts& special_adv_config()
{
    static const FixedAdverts adverts = {
        .head =
            {
                {109301, [] { return Ports::BonusCenter::isTriggerPaidShow(); }},
                {109901, [] { return true; }},
                {103301, [] { return Services::isTrue("BackPassControl.canPlay"); }},
                {103201, [] { return Services::isTrue("BackWeekControl.canPlay"); }},
                {109001, [] { return Ports::ChargeBonus::canPlayAllUnLock(); }},
                {99901, [] { return Services::isTrue("guideCtl.isPassAvailable"); }},
            },
        .tail = {
            {103400, [] { return Services::isTrue("roadMapCtl.isShowLobbyAdv"); }},
            {100800, [] { return !Services::isTrue("guideCtl.isFinished"); }},
            {100001, [] { return true; }},
            {100900, ActivityRows::isMoneyBankCountingDown},
            {109101, [] { return Ports::ChargeBonus::canPlayExpDouble(); }},
            {100201, isNewPlayerWithoutPass},
        }};
    return adverts;
}

} // namespace ActivityTables
