/*
 * Lets scripts arrange a player's achievements on the server and count deeds, and describes what
 * the player owns of them so that client and server can be held against each other. The client's
 * controller and the server's ledger share one interface, so a single function reads both. Changes
 * go through the scenario server as edits, which may wait for a player who has yet to log in.
 */
#include "server/Achievements.h"

#include "server/commands/Achievement/AchievementLedger.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

Value earnedBy(const AchievementProgress& progress)
{
    return Value::list({progress.getToken(), progress.getTotalExp(), progress.getPrivateLevelData()});
}

const Holding achievementHolding(
    "achievement tokens, experience and private level",
    [] { return earnedBy(AchievementController::getInstance()); },
    [](const Player& player) { return earnedBy(AchievementLedger(player)); });

void arrangeAchievements(Player& player, const Value& fields)
{
    AchievementLedger ledger(player);
    ledger.notes().set("is_off", {});
    Value block = ledger.getAchievementData();
    // Deep copies keep the player's record from sharing tables with the fields of the step.
    for (const auto& [name, value] : fields.fields()) block.set(name, value.deepCopy());
    // Collected achievements without a stated total get the total that belongs to the private
    // level. This comes after the loop, since the level is read from the block just written.
    if (fields["collected"] && !fields["total_exp"])
        block.set("total_exp", ledger.definitions().privateLevel(ledger.getPrivateLevelData()).total_points);
    // The level that a scenario starts at is no news.
    Achievements::reach(player, "level", static_cast<double>(player.level));
    // Has to follow reach, which may itself produce news.
    ledger.forgetNews();
}

const bool achievementSteps = [] {
    Scenario::addStep(
        "achievements",
        "achievements [FIELDS]: the server counts and announces the player's achievements; after "
        "level. The fields replace those of the block: token, total_exp, collected, guide, "
        "favourite, missions {\"1_1\": {progress, collect}}, themes {\"12002\": {current, spin}}",
        [](Scenario& scenario, Scenario::Line& line) {
            // The line is read now and its value kept in the closure, because the edit may run
            // after the line is gone.
            scenario.server().change([fields = line.empty() ? Value() : line.value()](Player& player) {
                arrangeAchievements(player, fields);
            });
        });
    Scenario::addStep("deed", "deed NAME AMOUNT: the server counts so much of what achievements count",
                      [](Scenario& scenario, Scenario::Line& line) {
                          std::string deed = line.word();
                          scenario.server().change([deed, amount = line.number()](Player& player) {
                              // The deed is credited to the theme in the player's record at the
                              // time of the edit.
                              Achievements::count(player, deed, amount,
                                                  player.data["slots"]["theme"].integer());
                          });
                      });
    return true;
}();

} // namespace
