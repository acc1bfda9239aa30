/*
 * Compares the cake climb as client and server know it, and lets a scenario change it on the
 * server. Both sides hand their activity data to the same reducing function, so they are judged by
 * the same rules. The step writes to the server's state and sends the client nothing itself, which
 * is why it has to be played before the client starts.
 */
#include "engine/core/Clock.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "server/GameServer.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// A run without any cream counts as none, since the client hears of a new one some seconds later.
Value cakeClimbIn(const Value& states)
{
    Value state = states[std::to_string(CakeClimbRules::kId)];
    // The end is exclusive: a run whose `end_ts` equals the current time is already over.
    if (state["total_token1"].number() <= 0 || state["end_ts"].number() <= Clock::wall()) return {};
    return Value::list(
        {state["day"], state["total_token1"], state["total_token2"], state["level"], state["bubble_prize"]});
}

const Holding cakeClimbHolding(
    "cake climb", [] { return cakeClimbIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return cakeClimbIn(player.data["activity_data"]); });

void arrangeClimb(Call& call, const Value& fields)
{
    Value state = call.activity(CakeClimbRules::kId);
    if (!state) throw std::runtime_error("the cake climb is not running");
    // Each value is copied deeply, so that the state shares no nested table with the fields the
    // step holds.
    for (const auto& [name, value] : fields.fields()) state.set(name, value.deepCopy());
}

const bool cakeClimbSteps = [] {
    Scenario::addStep("cake",
                      "cake FIELDS: changes the cake climb on the server; after event, before start. "
                      "`total_token1` is the day's cream, `total_token2` the candles, `level` the cake's",
                      [](Scenario& scenario, Scenario::Line& line) {
                          scenario.server().arrange(
                              [fields = line.value()](Call& call) { arrangeClimb(call, fields); });
                      });
    return true;
}();

} // namespace
