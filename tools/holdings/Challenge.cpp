/*
 * Compares the challenge ladder's level and crowns between client and server, sets up a ladder for
 * a scenario, and checks the bar that shows it. The comparison reads the `challenge` block of both
 * sides. The `ladder` step may begin a round, and then overwrites parts of the resulting block, so
 * written fields win over planned ones. The `crowns` expectation reads the server's block and
 * leaves the look at the screen to an ordinary text expectation.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "server/commands/Challenge/Ladder.h"
#include "server/commands/Challenge/LadderPlans.h"
#include "src/Common/FONTS.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Clash.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <stdexcept>

namespace {

/// A ladder that has not begun counts as none, since the client hears of a new round some seconds later.
Value crownsIn(const Value& block)
{
    // Level 1 with no exp is a ladder not begun. Level 1 with 5 exp counts, and so does level 2
    // with none.
    bool hasBegun = block["level"].integer() > 1 || block["exp"].integer() > 0;
    bool isRunning = block["next_round_ts"].number() > Clock::wall();
    return hasBegun && isRunning ? Value::list({block["level"], block["exp"]}) : Value();
}

const Holding crownHolding(
    "ladder level and crowns", [] { return crownsIn(DataCenter::get("user.challenge")); },
    [](const Player& player) { return crownsIn(player.data["challenge"]); });

// Works in three stages: begin a round if asked, derive what depends on the level, then write the
// given fields. The order matters, since a later stage replaces what an earlier one put into the
// block.
void arrangeLadder(Player& player, const Value& fields)
{
    auto now = static_cast<int64_t>(Clock::wall());
    player.of("ladder").set("is_off", {});
    Ladder ladder(player, now);
    // The bomb guide goes before `type` if both are given. With neither, no round is begun here
    // and the block is edited as it stands.
    if (fields["is_first"] == 2) {
        ladder.begin(LadderPlans::bombGuide(player, now));
    } else if (fields["type"]) {
        // The round planned for this moment is the base. Its mission type and its extra prizes are
        // replaced by what the step says, and the rest of the plan stays.
        LadderPlans::Round round = LadderPlans::roundAt(now);
        round.missionType = static_cast<int>(fields["type"].integer());
        round.hasExtraPrizes = fields["extra"].boolean();
        ladder.begin(LadderPlans::ordinary(player, round));
    }
    Value block = ladder.block();
    // A level of 0 is treated like none. The target is derived here, before the fields are
    // written, so that a `target` in the step still replaces it. The level itself reaches the
    // block in the loop below.
    if (int64_t level = fields["level"].integer()) {
        block.set("target", LadderPlans::targetOf(block, level));
        if (block["extra_prize"]) block.set("extra_prize", LadderPlans::extraPrizeOf(level));
    }
    // Times are given as seconds from now: at 1000, `seconds` 60 makes `next_round_ts` 1060.
    // `type` and `extra` have done their work above and are no fields of the block, whereas
    // `is_first` is written into it.
    for (const auto& [name, value] : fields.fields()) {
        if (name == "seconds")
            block.set("next_round_ts", now + value.integer());
        else if (name == "extra_seconds")
            block.set("extra_prize_ts", now + value.integer());
        else if (name != "type" && name != "extra")
            block.set(name, value.deepCopy());
    }
}

// Waiting crowns fail the expectation even while a clash is open. The clash is asked about before
// the header, because the ladder's header need not be there when a clash has its place.
void expectCrowns(Scenario& scenario, Scenario::Line&)
{
    ChallengeControl& ladder = ChallengeControl::getInstance();
    if (!ladder.queue.isEmpty()) throw std::runtime_error("crowns wait to be shown");
    if (Ports::Clash::isClashOpen()) return;
    if (!ladder.getChallengeNode() || ladder.getChallengeNode()->isBusy())
        throw std::runtime_error("the ladder's header is missing or busy");
    Value block = scenario.server().player()->data["challenge"];
    // The comparison is played as a scenario line of its own, so a mismatch is reported the way
    // `expect text` reports it.
    scenario.playLine(format(R"(expect text currentProgress.label_progress "%s / %s")",
                             FONTS::format(block["exp"].number(), true).c_str(),
                             FONTS::format(block["target"].number(), true).c_str()));
}

const bool ladderSteps = [] {
    Scenario::addExpectation("crowns",
                             "crowns: all have been shown, and the ladder's bar reads what the server has, "
                             "unless a clash has its place",
                             expectCrowns);
    Scenario::addStep("ladder",
                      "ladder [FIELDS]: the player has the challenge ladder of his level; after level, "
                      "before start. `type` "
                      "(101, 102) begins one of that mission, with extra prizes if `extra` is true, and "
                      "`is_first` 2 the bomb "
                      "guide. `seconds` and `extra_seconds` are the time left of round and extra prize. "
                      "Other fields (level, "
                      "exp, target, prize_list) are written into the block",
                      [](Scenario& scenario, Scenario::Line& line) {
                          // Without fields an empty value is passed on, so no round is begun and
                          // nothing is written into the block.
                          scenario.server().change([fields = line.empty() ? Value() : line.value()](
                                                       Player& player) { arrangeLadder(player, fields); });
                      });
    Scenario::addStep("crowns",
                      "crowns N: from now on, every spin or big win that could earn crowns earns so many",
                      [](Scenario& scenario, Scenario::Line& line) {
                          scenario.server().change([crowns = line.number()](Player& player) {
                              player.of("ladder").set("sure_crowns", crowns);
                          });
                      });
    return true;
}();

} // namespace
