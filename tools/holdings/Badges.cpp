/*
 * Lets scripts set up a player's badges on the server and describes the pick game for both sides,
 * client and server. Each side yields picks and progress in the same order, so the two values can
 * be compared.
 */
#include "server/commands/Badge/BadgeBook.h"
#include "src/Systems/Badge/BadgeController.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

const Holding pickHolding(
    "badge picks",
    [] {
        auto& badges = BadgeController::getInstance();
        // An empty value stands for no game. The server's side below does the same while its book
        // is not open, so neither reports zeros for a game that is not there.
        return badges.isGameKnown() ? Value::list({badges.getPickLeft(), badges.getPickProgress()}) : Value();
    },
    [](const Player& player) {
        BadgeBook book(player);
        return book.isOpen() ? Value::list({book.game()["picks"], book.game()["progress"]}) : Value();
    });

/// Fields of the pick game and lists of the tasks.
void arrangeBadges(Player& player, const Value& fields)
{
    player.of("badges").set("is_off", {});
    BadgeBook book(player);
    book.taskStatus(); // creates the record
    // The ending of the name decides the place: current_list goes to the tasks, picks to the pick
    // game. The copies keep the record apart from the step's fields.
    for (const auto& [name, value] : fields.fields())
        (name.text().ends_with("_list") ? player.of("badges")["tasks"] : book.game())
            .set(name, value.deepCopy());
}

const bool badgeSteps = [] {
    Scenario::addStep(
        "badges",
        "badges [FIELDS]: the player can earn badges from level 10 on; before start. Fields are those of "
        "the pick game (picks, progress, game_prize) and of the theme's tasks (current_list, ts_list)",
        [](Scenario& scenario, Scenario::Line& line) {
            scenario.server().change([fields = line.empty() ? Value() : line.value()](Player& player) {
                arrangeBadges(player, fields);
            });
        });
    return true;
}();

} // namespace
