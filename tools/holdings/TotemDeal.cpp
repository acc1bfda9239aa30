#include "engine/core/Clock.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"

namespace {

/// A run that is over is left out, since the client hears of its end later.
Value totemRevealsIn(const Value& states)
{
    Value state = states["40116"];
    bool isRunning = state["end_time"].number() > Clock::wall();
    return isRunning ? Value::list({state["chance"], state["feature"]["bonus_id"]}) : Value::table();
}

const Holding totemDealHolding(
    "bought reveals of the totem deal", [] { return totemRevealsIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return totemRevealsIn(player.data["activity_data"]); });

} // namespace
