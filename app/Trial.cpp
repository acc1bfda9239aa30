/*
 * Prepares a throw-away player for trying out events, and lists the calendar's events with their
 * next turn. prepare() works on a scenario's server: it sets the player's switches, then his level
 * and money, and last starts the wanted events. list() needs no server and makes a calendar of its
 * own.
 */
#include "app/Trial.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/commands/Advantisement/Adverts.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "tools/scenario/ScenarioEvents.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>

namespace {

int64_t wallSeconds()
{
    return static_cast<int64_t>(Clock::wall());
}

std::string nextTurn(const Calendar& calendar, int id)
{
    // Goes forward a day at a time from now, so the first hit is the nearest. An event that is not
    // found within one cycle gets an empty text.
    for (int day = 0; day < Calendar::kCycleDays; ++day)
        if (std::ranges::count(calendar.runsAt(wallSeconds() + day * Days::kSeconds), id, &Calendar::Run::id))
            return day == 0 ? "today" : day == 1 ? "tomorrow" : format("in %d days", day);
    return "";
}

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
            // Comes after startAt(), as the default bet is worked out from the changed player.
            // With a default bet of 500 he gets at least 500,000 coins; if he has more, he keeps
            // it.
            player.coins = std::max(player.coins, kBets * Levels::defaultBet(player));
            player.chips = kChips;
        });
    // Comes last, so that the events start for a player who already has his level and money.
    for (const std::string& event : events) ScenarioEvents::run(server, ScenarioEvents::idOf(event));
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
