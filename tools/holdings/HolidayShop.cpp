#include "engine/core/Clock.h"
#include "rules/HolidayShop/HolidayShopRows.h"
#include "server/Player.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"

namespace {

/// Runs that are over or untouched are left out, since the client hears of a change some seconds later.
Value holidayShopsIn(const Value& states)
{
    Value owned = Value::table();
    for (const auto& shop : HolidayShopRows::kAll) {
        Value state = states[std::to_string(shop.id)];
        if (state["token"].number() > 0 && state["end_ts"].number() > Clock::wall())
            owned.set(shop.name, Value::list({state["token"], state["goods"]}));
    }
    return owned;
}

const Holding holidayShopHolding(
    "holiday shops' tokens and goods", [] { return holidayShopsIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return holidayShopsIn(player.data["activity_data"]); });

} // namespace
