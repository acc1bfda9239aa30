/*
 * Compares the long passes between client and server, and changes those that run for a scenario.
 * Both the comparison and the step go through the same table of passes. Unlike a step that
 * arranges the server before the start, this one writes to both sides and then announces the
 * change, so it can be used while the client runs.
 */
#include "engine/core/Clock.h"
#include "rules/Pass/LongPassRows.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// Runs that are over or have earned nothing are left out, since the client hears of a change later.
Value longPassesIn(const Value& states)
{
    Value owned = Value::table();
    for (const auto& pass : LongPassRows::kAll) {
        std::string id = std::to_string(pass.id);
        Value state = states[id];
        // Either a level or a token is enough: level 0 with 10 tokens has begun, and so has level
        // 1 with none.
        bool hasBegun = state["level"].number() > 0 || state["token"].number() > 0;
        if (hasBegun && state["end_ts"].number() > Clock::wall())
            owned.set(id,
                      Value::list({state["level"], state["token"], state["point"], state["collect_flag"]}));
    }
    return owned;
}

const Holding longPassHolding(
    "long passes' level, tokens, points and milestones",
    [] { return longPassesIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return longPassesIn(player.data["activity_data"]); });

void arrangeLongPasses(Scenario& scenario, Scenario::Line& line)
{
    // The same fields are merged into each pass's state on the server and on the client. A state
    // that is no table is skipped, so no pass is created. Each merge gets a copy of its own, or
    // the two sides would share nested tables and could no longer differ.
    scenario.server().change([fields = line.value()](Player& player) {
        for (const auto& pass : LongPassRows::kAll)
            for (const Value& state : {player.data["activity_data"][std::to_string(pass.id)],
                                       DataCenter::get("user.activity_data")[std::to_string(pass.id)]})
                if (state.isTable()) DataCenter::mergeInto(state, fields.deepCopy());
    });
    // The client's data was written directly, without a reply from the server, so its listeners
    // have to be told.
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA);
}

const bool longPassStep = [] {
    Scenario::addStep(
        "long_pass",
        "long_pass FIELDS: the long passes that run have these fields (level, token, point), on "
        "server and client; after the login",
        arrangeLongPasses);
    return true;
}();

} // namespace
