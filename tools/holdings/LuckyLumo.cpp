/*
 * Compares the raffle's tickets, missions and prizes between client and server, and writes fields
 * into its state for a scenario. Both sides are cut down by the same function before they are
 * compared. The step changes the server's state alone, so the client must start after it.
 */
#include "engine/core/Clock.h"
#include "rules/Games.h"
#include "server/Command.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// A run that is over or untouched counts as none, since the client hears of a change some seconds later.
Value raffleIn(const Value& states)
{
    Value state = states[std::to_string(Games::kLuckyLumo.id)];
    // Without tickets the whole run counts as none, so its missions and prizes are not compared
    // either.
    if (state["end_ts"].number() <= Clock::wall() || state["token"].number() <= 0) return {};
    // Of each mission its number and claim are kept, so a difference in its other fields is not
    // reported.
    Value collected = Value::table();
    for (const Value& mission : state["mission"].list())
        collected.add(Value::list({mission["number"], mission["claimed"]}));
    return Value::list({state["token"], state["booster"], collected, state["raffle_prize"]});
}

const Holding raffleHolding(
    "raffle tickets, missions and prizes", [] { return raffleIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return raffleIn(player.data["activity_data"]); });

const bool raffleSteps = [] {
    Scenario::addStep(
        "raffle",
        "raffle FIELDS: writes these fields into the raffle's state on the server; after event, before start",
        [](Scenario& scenario, Scenario::Line& line) {
            scenario.server().arrange([fields = line.value()](Call& call) {
                Value state = call.activity(Games::kLuckyLumo.id);
                // Fields that the step does not name keep their values.
                for (const auto& [name, value] : fields.fields()) state.set(name, value.deepCopy());
            });
        });
    return true;
}();

} // namespace
