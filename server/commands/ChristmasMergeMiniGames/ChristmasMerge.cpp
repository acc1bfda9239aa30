// The merge game at Christmas. Its commands have no prefix, and its stockings hold chips.

#include "rules/Games.h"
#include "server/commands/MergeGame/MergeTurn.h"
#include "server/commands/MiniGame/ChipsUse.h"

namespace {

// The deal, the price and the saved moves all come from MergeTurn, so a change there reaches this
// game too.
const TokenGame christmasMergeGame(Games::kChristmasMergeMiniGames, {.moves = MergeTurn::kMoves,
                                                                     .deal = MergeTurn::deal,
                                                                     .price = MergeTurn::price,
                                                                     .savedMoves = MergeTurn::savedMoves});

// Each request builds its own turn on the rules above, so no turn lasts from one command to the
// next.
MergeTurn christmasTurn(Call& call)
{
    return {call, christmasMergeGame};
}

// A refusal keeps its `error` and gets a `code` beside it. A reply without an error goes back
// unchanged.
Value addChristmasThings(Call& call)
{
    constexpr int kRefused = 500015;
    Value reply = christmasTurn(call).addDessert();
    if (reply.has("error")) reply.set("code", kRefused);
    return reply;
}

const Command addChristmasCommand("add_dessert", addChristmasThings, Command::Grants);
const Command sellChristmasCommand(
    "sell_dessert", [](Call& call) { return christmasTurn(call).sellDessert(); }, Command::Grants);
const Command christmasMissionCommand(
    "collect_dessert_mission_prize", [](Call& call) { return christmasTurn(call).collectMission(); },
    Command::Grants);
// Unlike the three commands above, this one is registered without Command::Grants.
const Command saveChristmasCommand("save_dessert_map",
                                   [](Call& call) { return christmasTurn(call).saveMap(); });
// Merging is registered as a use of chips and not as a plain command, and ends in spendChips().
const ChipsUse christmasChips("merge_desserts", [](Call& call) { return christmasTurn(call).spendChips(); });

} // namespace
