/*
 * Compares the holiday passes' tokens and flags between client and server, and changes a pass on
 * the server for a scenario. Passes are recognised by the `holiday_pass` field of an activity's
 * state, not by a list of ids, so several may be compared side by side. The step finds its pass by
 * the event's name and requires the event to be running.
 */
#include "server/commands/Pass/HolidayPass.h"

#include "engine/core/Clock.h"
#include "server/GameServer.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioEvents.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// A pass without tokens counts as none, since the client hears of a new run some seconds later.
Value passesIn(const Value& states)
{
    Value passes = Value::table();
    // An activity counts as a pass by its `holiday_pass` field, and others are passed over. The
    // key stays the activity's id, so two passes do not mix.
    for (const auto& [id, state] : states.fields())
        if (state["holiday_pass"] && state["total_token"] != 0 && state["end_ts"].number() > Clock::wall())
            passes.set(id, Value::list({state["total_token"], state["purchase_flag"], state["free_flag"],
                                        state["pro_flag"], state["deluxe_flag"]}));
    return passes;
}

const Holding passHolding(
    "holiday passes", [] { return passesIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return passesIn(player.data["activity_data"]); });

void arrangePass(Call& call, int id, const Value& fields)
{
    Value state = call.activity(id);
    // This refuses an event that is not a pass as well as one that does not run.
    if (!state["holiday_pass"]) throw std::runtime_error("no such holiday pass is running");
    for (const auto& [name, value] : fields.fields()) {
        // `tokens` is not written under that name: `HolidayPass::setTokens` gets the total earned,
        // and 1150 of them, for example, reach level 7. Other fields go into the state unchecked,
        // as they are.
        if (name == "tokens")
            HolidayPass::setTokens(state, value.number());
        else
            state.set(name, value.deepCopy());
    }
}

const bool passSteps = [] {
    Scenario::addStep(
        "pass",
        "pass NAME FIELDS: changes a holiday pass on the server; after event, before start. `tokens` are "
        "all that were earned (1150 reach level 7, 4600 level 15, 8600 fill the coin box); other fields "
        "(purchase_flag, "
        "free_flag) are written into the state",
        [](Scenario& scenario, Scenario::Line& line) {
            // The id is taken from the line before the fields, which are what remains of it.
            int id = ScenarioEvents::idOf(line.word());
            scenario.server().arrange(
                [id, fields = line.value()](Call& call) { arrangePass(call, id, fields); });
        });
    return true;
}();

} // namespace
