/*
 * Makes events run for the scenario's player, gives him their tokens and opens an event as a tap
 * would. Names and ids are resolved by idOf(), then run() adds a trial to the server's calendar.
 * ScenarioServer copies that calendar when the server restarts, so trials outlast it. Supplying
 * works on the server's state of each run, whereas opening needs a started client.
 */
#include "tools/scenario/ScenarioEvents.h"

#include "engine/core/Clock.h"
#include "server/EventRules.h"
#include "server/commands/BigGuyClash/Clash.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioClash.h"
#include "tools/scenario/ScenarioServer.h"

#include <stdexcept>

namespace {

void runEvent(Scenario& scenario, Scenario::Line& line)
{
    int id = ScenarioEvents::idOf(line.word());
    ScenarioEvents::run(scenario.server(), id, line.empty() ? 0 : static_cast<int64_t>(line.number()));
}

void openEvent(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    auto& hub = ActivityCenterControl::getInstance();
    int id = ScenarioEvents::idOf(line.word());
    // Checked before the event is looked up and touched, so that an event that is closed to the
    // player fails with a clear message.
    if (!hub.canPlay(id)) throw std::runtime_error("it cannot be played now");
    hub.getActivityByActivityNumberConfig(id)->touch(
        {.params = {{"from", Origin::kLobby}, {"act_id", id}}, .slot = hub.getActivityData(id)});
}

/// What a trial gives at an event's start, all that run give again.
void supplyEvents(Scenario& scenario, Scenario::Line&)
{
    scenario.server().arrange([](Call& call) {
        // The runs are brought up to date before their states are read. A run without a state, or
        // whose rules have no supply, is passed over.
        for (const auto& run : EventRules::bringUpToDate(call)) {
            auto supply = EventRules::of(run.id).supply;
            if (Value state = call.activity(run.id); state && supply) supply(call, state);
        }
    });
}

const bool eventSteps = [] {
    const auto add = Scenario::addStep;
    add("event", "event NAME [SECONDS]: this event (name or id) runs from now on, with tokens to spend",
        runEvent);
    add("calendar", "calendar: the events of the server's calendar run; without this step, none do",
        [](Scenario& s, Scenario::Line&) { s.server().server().calendar.followProgramme(); });
    add("supply", "supply: all events that run give tokens to spend; before start", supplyEvents);
    add("open", "open NAME: opens this event by its row's own tap", openEvent);
    return true;
}();

} // namespace

int ScenarioEvents::idOf(const std::string& event)
{
    // The calendar's rows are searched first, by name or by the id written as text, and the first
    // match wins. Otherwise the two lookups of ActivityQueries are tried in turn.
    for (const Value& row : Calendar::rows().list())
        if (row["name"] == event || row["id"].toText() == event) return static_cast<int>(row["id"].integer());
    int id = ActivityQueries::idOf(event);
    if (id < 0) id = ActivityQueries::getActivityID(event);
    // A failed lookup is noticed here and not earlier: an id without a name belongs to no event,
    // whichever way it was found.
    if (ActivityQueries::getActivityName(id).empty()) throw std::runtime_error("there is no event " + event);
    return id;
}

void ScenarioEvents::run(ScenarioServer& server, int id, int64_t seconds)
{
    server.server().calendar.addTrial(id, Clock::wall(), seconds);
    // The trial alone is not enough for the clash: its player also needs the level, the coins, the
    // ladder and a suitable time of day.
    if (id == Clash::kSwitch) prepareForClash(server);
}
