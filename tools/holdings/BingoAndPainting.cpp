/*
 * Lets scripts change the painting board on the server and describes what the player owns of it on
 * both sides. One function reads the client's and the server's state, so they are judged by the
 * same rule.
 */
#include "engine/core/Clock.h"
#include "rules/BingoAndPainting/PaintingRules.h"
#include "server/Command.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <stdexcept>

namespace {

/// Progress reaches the client later. What the player owns are days and collected lines.
Value paintingIn(const Value& state)
{
    // Once the end time is reached, a board counts as owning nothing, whatever it still contains.
    // At the exact second it is already over.
    if (state["end_ts"].number() <= Clock::wall()) return Value::table();
    return Value::list({state["collect_flag"], state["bg_num"]});
}

const Holding paintingHolding(
    "painting board's collected lines", [] { return paintingIn(DataCenter::get("user.bingo_painting")); },
    [](const Player& player) {
        return paintingIn(player.data["activity_data"][std::to_string(PaintingRules::kPainting)]);
    });

void arrangePainting(Call& call, const Value& fields)
{
    Value state = call.activity(PaintingRules::kPainting);
    if (!state) throw std::runtime_error("the painting board is not running");
    // Missions are numbered from 1 and the loop ends at the first gap, so with entries 1, 2 and 4
    // the fourth is not read.
    for (int mission = 1; fields["finish"].has(mission); ++mission) {
        Value finish = fields["finish"][mission], row = state["mission_info"][mission];
        row.set("finish", finish);
        // The progress is set to fit: with finish 2, current becomes the mission's second target.
        row.set("current", row["target"][finish].number());
    }
    // Runs after finish, so a current given in the script replaces the one derived above.
    for (int mission = 1; fields["current"].has(mission); ++mission)
        state["mission_info"][mission].set("current", fields["current"][mission]);
    // The two lists have been spread over the missions already; copying them here would put them
    // into the state as fields of their own.
    for (const auto& [name, value] : fields.fields())
        if (name != "finish" && name != "current") state.set(name, value.deepCopy());
}

const bool paintingStep = [] {
    Scenario::addStep("painting",
                      "painting FIELDS: changes the painting board on the server; after event, before start. "
                      "`finish` and `current` have a number for each mission",
                      [](Scenario& scenario, Scenario::Line& line) {
                          scenario.server().arrange(
                              [fields = line.value()](Call& call) { arrangePainting(call, fields); });
                      });
    return true;
}();

} // namespace
