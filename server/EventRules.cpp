/*
 * Moves a player's event states along with the calendar. The first Call::activity() of a call ends
 * the runs that are over, sends what is left of them to the inbox, begins new runs and turns their
 * day; later ones only read `activity_data`. What is special to an event comes from its hooks,
 * registered by id during static construction, and from its FeatureTrip if it has one.
 */
#include "server/EventRules.h"

#include "server/Days.h"
#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace {

struct KnownEvent {
    EventRules::Hooks hooks;
    std::string folder;
};

std::map<int, KnownEvent>& knownEvents()
{
    static std::map<int, KnownEvent> events;
    return events;
}

void priceEvent(Call& call, int id, const Value& state)
{
    if (const auto& hook = EventRules::of(id).price) hook(call, state);
    if (const FeatureTrip* trip = FeatureTrip::find(id)) trip->priceHigherBet(call, state);
}

// An event that begins during this login can be priced twice, by beginRun() and here, so a price
// hook must bear being repeated.
void priceRunningEvents(Call& call, const Value&)
{
    for (const auto& [id, event] : knownEvents())
        if (Value state = call.activity(id)) priceEvent(call, id, state);
}

constexpr int kBeforeStatesAreTold = -2;
const Addition pricesAtLogin("login", priceRunningEvents, kBeforeStatesAreTold);

void beginRun(Call& call, const Calendar::Run& run)
{
    const auto& hooks = EventRules::of(run.id);
    // A copy, or the player's progress would be written into the calendar's own row.
    Value state = run.row["state"].isTable() ? run.row["state"].deepCopy() : Value::table();
    state.set("start_ts", run.start);
    state.set("end_ts", run.end);
    if (!hooks.guide.empty())
        state.set("guide_once", call.player().of("activity_guide")[hooks.guide]["s1"].number());
    if (hooks.begin) hooks.begin(call, state);
    priceEvent(call, run.id, state);
    if (hooks.supply && run.isTrial) hooks.supply(call, state);
    // Stored last: until here Call::activity() doesn't find the new state, so the hooks have to
    // use the one they are given.
    call.player().of("activity_data").set(std::to_string(run.id), state);
}

void turnDay(Call& call, const Calendar::Run& run, const Value& state)
{
    auto newDay = EventRules::of(run.id).newDay;
    // Days count from the start of the run, not from midnight: with a start at 1,000, day 1 lasts
    // until 87,399, and 87,400 is day 2. Without a newDay hook, no `day` is written here.
    int64_t day = (call.now() - run.start) / Days::kSeconds + 1;
    if (!newDay || day == state["day"].integer()) return; // it may lie back, when the clock was ahead
    state.set("day", day);
    newDay(call, state);
}

// The hooks read the old state, so it is removed only after them. `told_states` forgets it too,
// and the next run's state is numbered afresh.
void endRun(Call& call, const std::string& id)
{
    Value states = call.player().of("activity_data"), inbox = call.player().of("inbox_expired_prize");
    Value mail = inbox[id].isTable() ? inbox[id] : Value::table();
    if (auto end = EventRules::of(std::stoi(id)).end) end(call, states[id], mail);
    if (const FeatureTrip* trip = FeatureTrip::find(std::stoi(id))) trip->moveToMail(call, states[id], mail);
    inbox.set(id, mail.empty() ? Value() : mail);
    states.set(id, {});
    call.player().of("told_states").set(id, {});
}

} // namespace

EventRules::EventRules(int id, Hooks hooks, CodePlace where)
{
    if (!knownEvents().emplace(id, KnownEvent{hooks, Command::folderOf(where)}).second)
        throw std::logic_error("two sets of rules for the event " + std::to_string(id));
}

const EventRules::Hooks& EventRules::of(int id)
{
    static const Hooks none;
    auto found = knownEvents().find(id);
    return found == knownEvents().end() ? none : found->second.hooks;
}

std::vector<std::string> EventRules::commandsOf(int id)
{
    auto names = Command::names();
    auto found = knownEvents().find(id);
    std::erase_if(names, [&](const std::string& name) {
        return found == knownEvents().end() || Command::find(name)->folder != found->second.folder;
    });
    return names;
}

void EventRules::actFor(Call& call, int id)
{
    if (auto found = knownEvents().find(id); found != knownEvents().end())
        call.feature = found->second.folder;
}

std::vector<Calendar::Run> EventRules::bringUpToDate(Call& call)
{
    auto runs = call.server.calendar.activitiesAt(call.now());
    Value states = call.player().of("activity_data");
    // Collected first, because endRun() removes entries from the table that is being walked.
    std::vector<std::string> over;
    for (const auto& [key, state] : states.fields()) {
        auto run = std::ranges::find(runs, std::stoi(key.toText()), &Calendar::Run::id);
        // An event may have started again while the player was away: a saved start of 1,000
        // against the calendar's 5,000 ends the old run, and the loop below begins the new one.
        if (run == runs.end() || state["start_ts"] != run->start) over.push_back(key.toText());
    }
    for (const std::string& id : over) endRun(call, id);
    for (const auto& run : runs) {
        if (!states.has(std::to_string(run.id))) beginRun(call, run);
        turnDay(call, run, states[std::to_string(run.id)]);
    }
    return runs;
}

Value EventRules::payPrize(Call& call, const Value& holder)
{
    Value prize = holder["prize"];
    if (prize.empty()) return call.refuse("no_prize");
    // Taken out before it is paid, so a second request is refused with "no_prize".
    holder.set("prize", {});
    return call.grant(prize);
}

void EventRules::tell(Call& call, int id, const Value& reply, const char* block)
{
    if (!reply[block].isTable()) reply.set(block, Value::table());
    reply[block].set(std::to_string(id), call.activity(id));
}

Value Call::activity(int id)
{
    // The flag is set before the update runs, so a hook that calls activity() doesn't start it
    // again.
    if (!std::exchange(hasReadCalendar_, true)) EventRules::bringUpToDate(*this);
    if (ChooseMiniGame::isLeftOut(player(), id)) return {};
    return player().of("activity_data")[std::to_string(id)];
}
