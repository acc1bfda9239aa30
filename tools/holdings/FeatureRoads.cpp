/*
 * Compares the player's place on the feature roads between client and server, and puts his piece
 * on a chosen stop for a scenario. The comparison goes through all activities and keeps those that
 * have a road, so a new road needs no line here. The step looks the road up by its event's name
 * and leaves the writing of the state to the road itself.
 */
#include "engine/core/Clock.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioEvents.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// A road on which no spin has walked counts as none, since the client hears of a new run some seconds later.
Value roadsIn(const Value& states)
{
    Value roads = Value::table();
    for (const auto& [id, state] : states.fields()) {
        // Activity data also holds events without a road. These are skipped, as are roads whose
        // end has come.
        if (!FeatureRoad::find(ScenarioEvents::idOf(id.toText())) ||
            state["end_ts"].number() <= Clock::wall())
            continue;
        // A piece at level 1 with no token has not moved. With 20 tokens at level 1, or at level 2
        // with none, the road counts, and its collected prizes are compared too.
        if (state["level"].number() > 1 || state["token"].number() > 0)
            roads.set(id, Value::list({state["level"], state["token"], state["collect_flag"]}));
    }
    return roads;
}

const Holding roadHolding(
    "roads", [] { return roadsIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return roadsIn(player.data["activity_data"]); });

void arrangeRoad(Call& call, const FeatureRoad& road, const Value& fields)
{
    // The event has to run already, since this step starts none.
    if (!call.activity(road.id)) throw std::runtime_error("the road's event is not running");
    // A missing `level` means the first stop, not 0.
    road.arrange(call, fields["level"].integer(1), fields["collected"].integer(), fields["token"].number());
}

const bool roadSteps = [] {
    Scenario::addStep("road",
                      "road NAME FIELDS: the player's piece on an event's road; after event, before start. "
                      "`level` is its stop, `collected` the last one whose prize is collected, `token` the "
                      "way to the next in percent",
                      [](Scenario& scenario, Scenario::Line& line) {
                          // The name is read before the fields, in the order of the line. The road
                          // is looked up at once, so that an event without one fails here and not
                          // inside the server's call.
                          const FeatureRoad* road = FeatureRoad::find(ScenarioEvents::idOf(line.word()));
                          if (!road) throw std::runtime_error("this event has no road");
                          scenario.server().arrange([road, fields = line.value()](Call& call) {
                              arrangeRoad(call, *road, fields);
                          });
                      });
    return true;
}();

} // namespace
