#include "app/Trial.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "server/Days.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/commands/Advantisement/Adverts.h"
#include "server/commands/BigGuyClash/Clash.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioClash.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>
#include <stdexcept>

namespace {

int64_t wallSeconds()
{
    return static_cast<int64_t>(Clock::wall());
}

std::string nextTurn(const Calendar& calendar, int id)
{
    for (int day = 0; day < Calendar::kCycleDays; ++day)
        if (std::ranges::count(calendar.runsAt(wallSeconds() + day * Days::kSeconds), id, &Calendar::Run::id))
            return day == 0 ? "today" : day == 1 ? "tomorrow" : format("in %d days", day);
    return "";
}

void tryOut(ScenarioServer& server, int id, int64_t seconds = 0)
{
    server.server().calendar.addTrial(id, Clock::wall(), seconds);
    if (id == Clash::kSwitch) prepareForClash(server);
}

void runEvent(Scenario& scenario, Scenario::Line& line)
{
    int id = Trial::idOf(line.word());
    tryOut(scenario.server(), id, line.empty() ? 0 : static_cast<int64_t>(line.number()));
}

void openEvent(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    auto& hub = ActivityCenterControl::getInstance();
    int id = Trial::idOf(line.word());
    if (!hub.canPlay(id)) throw std::runtime_error("it cannot be played now");
    hub.getActivityByActivityNumberConfig(id)->touch(
        {.params = {{"from", Origin::kLobby}, {"act_id", id}}, .slot = hub.getActivityData(id)});
}

/// What a trial gives at an event's start, all that run give again.
void supplyEvents(Scenario& scenario, Scenario::Line&)
{
    scenario.server().arrange([](Call& call) {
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

void Trial::prepare(ScenarioServer& server) const
{
    constexpr double kBets = 1000, kChips = 50'000;
    if (events.empty()) server.server().calendar.followProgramme();
    server.change([](Player& player) { Adverts::setUserType(player, AdUserType::On); });
    server.change([](Player& player) { player.of("ladder").set("is_off", {}); });
    server.change([](Player& player) { player.of("achievement_notes").set("is_off", {}); });
    server.change([](Player& player) { player.of("badges").set("is_off", {}); });
    if (level > 0)
        server.change([start = level](Player& player) {
            Levels::startAt(player, start);
            player.coins = std::max(player.coins, kBets * Levels::defaultBet(player));
            player.chips = kChips;
        });
    for (const std::string& event : events) tryOut(server, idOf(event));
}

int Trial::idOf(const std::string& event)
{
    for (const Value& row : Calendar::rows().list())
        if (row["name"] == event || row["id"].toText() == event) return static_cast<int>(row["id"].integer());
    int id = ActivityQueries::idOf(event);
    if (id < 0) id = ActivityQueries::getActivityID(event);
    if (ActivityQueries::getActivityName(id).empty()) throw std::runtime_error("there is no event " + event);
    return id;
}

std::string Trial::list()
{
    Calendar calendar;
    calendar.followProgramme();
    std::string lines;
    for (const Value& row : Calendar::rows().list()) {
        std::string name = row["name"].text();
        int id = static_cast<int>(row["id"].integer());
        lines += format("%-32s %8d  %-36s %s\n", name.c_str(), id, ActivityLook::of(name).title.c_str(),
                        nextTurn(calendar, id).c_str());
    }
    return lines;
}
