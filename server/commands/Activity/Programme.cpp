/*
 * Tells the client which events run now and which will run after midnight, and keeps its progress
 * through guides. Login sends the whole block; a keepalive repeats it only when the signature of
 * the runs differs from the one remembered in call.guest. Both bring the events up to date first,
 * so that signature and reply are built from the same runs.
 */
#include "server/Days.h"
#include "server/EventRules.h"
#include "server/commands/MiniGame/TokenGame.h"

#include <algorithm>

namespace {

using Runs = std::vector<Calendar::Run>;

/// An event greets the player on its first day only.
bool isFirstDay(int64_t start, int64_t time)
{
    // The day is counted from the event's own start, not from midnight: one that starts at 18:00
    // greets until just before 18:00 the next day.
    return time < start + Days::kSeconds;
}

Value recordsOf(const Runs& runs, int64_t time)
{
    Value records = Value::table();
    for (const auto& [id, start, end, row, isTrial] : runs) {
        // The copy keeps the fields set below out of the calendar's own row.
        Value record = row["record"].isTable() ? row["record"].deepCopy() : Value::table();
        record.set("type", id);
        record.set("start", start);
        record.set("end_time", end);
        if (isFirstDay(start, time))
            for (const char* occasion : {"login", "popup"}) record.set(occasion, row[occasion]);
        if (row.has("page")) {
            // Read before the record is added, so this is its place in the whole list: after two
            // records without a page, the first with one gets 3.
            record.set("center_order", records.length() + 1);
            record.set("activity_center_second", {{"name", row["page"]}});
        }
        records.add(record);
    }
    return records;
}

/// An advert's type is its event's id and two digits for the variant.
Value advertsOf(const Runs& runs)
{
    Value adverts = Value::table();
    for (const auto& run : runs)
        if (run.row.has("advert")) adverts.add({{"type", run.id * 100.0 + 1}, {"group", run.row["advert"]}});
    return adverts;
}

/// Two programmes are the same when this is.
std::string signatureOf(Call& call, const Runs& runs)
{
    std::string signature;
    for (const auto& run : runs) {
        Value state = call.player().of("activity_data")[std::to_string(run.id)];
        // The mark for the first day is part of the text, so its end alone makes the programme new
        // and the next keepalive withdraws the greeting.
        signature += std::to_string(run.id) + "@" + std::to_string(run.start) + "+" + state["day"].toText() +
                     (isFirstDay(run.start, call.now()) ? "! " : " ");
    }
    return signature;
}

/// The mini-game that the player has now; 0 for none.
int currentGameOf(Call& call, const Runs& runs)
{
    auto isPlayed = [&](const Calendar::Run& run) {
        return TokenGame::find(run.id) && call.activity(run.id);
    };
    auto game = std::ranges::find_if(runs, isPlayed);
    return game == runs.end() ? 0 : game->id;
}

void tellProgramme(Call& call, const Runs& runs, const Value& reply)
{
    reply.set("cur_b_activity", currentGameOf(call, runs));
    call.guest.programme = signatureOf(call, runs);
    int64_t midnight = Days::next(call.now());
    // Tomorrow's list is judged as of midnight, so an event that begins then already carries its
    // greetings.
    Runs tomorrow = call.server.calendar.activitiesAt(midnight);
    reply.set("daily_config",
              {{"lobby_display", recordsOf(runs, call.now())},
               {"lobby_advertise", advertsOf(runs)},
               {"next_day_activity_list", {{"lobby_display", recordsOf(tomorrow, midnight)}}}});
    for (const char* block : {"activity_data", "inbox_expired_prize"})
        reply.set(block, call.player().of(block));
}

void programmeAtLogin(Call& call, const Value& reply)
{
    tellProgramme(call, EventRules::bringUpToDate(call), reply);
    reply.set("activity_guide", call.player().of("activity_guide"));
}

void programmeAtKeepalive(Call& call, const Value& reply)
{
    if (call.guest.isKicked) return;
    Runs runs = EventRules::bringUpToDate(call);
    // An unchanged programme leaves `daily_config` out, and the additions for adverts and new
    // marks take that field as their sign of a change.
    if (signatureOf(call, runs) != call.guest.programme) tellProgramme(call, runs, reply);
}

/// The client keeps its guides' progress here, a number in each slot of a guide.
Value setActivityGuide(Call& call)
{
    constexpr size_t kLongestName = 32;
    std::string guide = call.fields["gtype"].text(), slot = call.fields["step"].text();
    bool isSlot = slot.size() >= 2 && slot.size() <= 3 && slot[0] == 's';
    if (guide.empty() || guide.size() > kLongestName || !isSlot || !call.fields["screen"].isNumber())
        return call.refuse("no_guide");

    Value guides = call.player().of("activity_guide");
    if (!guides[guide].isTable()) guides.set(guide, Value::table());
    guides[guide].set(slot, call.fields["screen"]);
    // Each running event that names this guide gets the value of slot s1, whichever slot was just
    // set.
    for (const auto& run : EventRules::bringUpToDate(call))
        if (Value state = call.activity(run.id); state.isTable() && EventRules::of(run.id).guide == guide)
            state.set("guide_once", guides[guide]["s1"].number());
    return {{guide, guides[guide]}};
}

// First, so that other features' additions find `daily_config` and the states.
const Addition programmeAdditions[] = {{"login", programmeAtLogin, -1},
                                       {"keepalive", programmeAtKeepalive, -1}};
const Command guideCommand("set_activity_guide", setActivityGuide);

} // namespace
