/*
 * Puts the player into a clash round with a chosen end and chosen scores, and readies player and
 * device for that event. The round is an edit passed to ScenarioServer::change(), so it may wait
 * for the first new player. ScenarioEvents::run() calls prepareForClash() when the event is the
 * clash.
 */
#include "tools/scenario/ScenarioClash.h"

#include "engine/core/Clock.h"
#include "rules/BigGuyClash/ClashRules.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/commands/BigGuyClash/Clash.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>

namespace {

void setClashRound(Scenario& scenario, Scenario::Line& line)
{
    auto now = static_cast<int64_t>(Clock::wall());
    auto seconds = static_cast<int64_t>(line.number());
    // Counted back from the wanted end: with 60 seconds left, the round began kRoundTime - 60
    // seconds ago.
    int64_t start = now + seconds - ClashRules::kRoundTime;
    double own = line.number(), other = line.number();
    Value fields = line.empty() ? Value::table() : line.value();
    scenario.server().change([=](Player& player) {
        Random random(1);
        Clash::begin(player, random, now, seconds);
        Value round = player.of("clash");
        round.set("current", own);
        round.set("update_ts", start + 1);
        round.set("robot_score_list", Value::list({other}));
        round.set("robot_time_list", Value::list({2}));
        round.set("robot_final_ts", start + 2);
        // These come last, so FIELDS can replace what was set above.
        for (const auto& [name, field] : fields.fields()) round.set(name, field);
    });
}

const bool clashSteps = [] {
    Scenario::addStep(
        "clash",
        "clash SECONDS OWN OTHER [FIELDS]: the player's clash ends in so many seconds, and the two "
        "sides have these bananas, the player first; after `event clash`, before start",
        setClashRound);
    return true;
}();

} // namespace

void prepareForClash(ScenarioServer& server)
{
    constexpr int kMorning = 9 * 3600;
    constexpr double kAffordableBets = 1000;
    // Shifts the zone by whole hours until it is past nine in the morning. At 14:25 UTC the offset
    // is 9 h - 14 h = -5 h, which gives 09:25.
    Clock::setZone(kMorning -
                   static_cast<int>(static_cast<int64_t>(Clock::wall()) % Days::kSeconds / 3600 * 3600));
    server.change([](Player& player) {
        // The level is raised first, as the default bet below is worked out from the player. A
        // higher level and greater wealth are kept.
        if (player.level < ClashRules::kUnlockLevel) Levels::startAt(player, ClashRules::kUnlockLevel);
        player.of("ladder").set("is_off", {});
        player.coins = std::max(player.coins, kAffordableBets * Levels::defaultBet(player));
    });
}
