// The merge game of the magic things. Its catalogue's prizes are collected by hand.

#include "rules/Games.h"
#include "server/commands/MergeGame/MergeTurn.h"
#include "server/commands/MiniGame/ChipsUse.h"

namespace {

// Binds the shared merge game to the requests of one event: the rules set up a catalogue of 3 sets
// with 4 pieces each, and MergeTurn makes the moves. Each handler builds a fresh turn for its
// request, lets it act, and answers with its reply or a refusal. The game object has to stand
// above the commands, since objects of one file are set up from top to bottom and the turns are
// built on it.
const TokenGame magicMergeGame(Games::kMagicMerge, {.moves = MergeTurn::kMoves,
                                                    .deal = MergeTurn::deal,
                                                    .price = MergeTurn::price,
                                                    .savedMoves = MergeTurn::savedMoves,
                                                    .catalogSets = 3,
                                                    .catalogPieces = 4,
                                                    .collectsCatalog = true,
                                                    .catalogGrows = true});

MergeTurn magicTurn(Call& call)
{
    return {call, magicMergeGame};
}

/// {set_id}, from 0
Value collectMagicSet(Call& call)
{
    MergeTurn turn = magicTurn(call);
    // The client counts the sets from 0 and the turn from 1, so 0 to 2 become 1 to 3. A number
    // outside that range gets the same refusal as a set that is not full.
    auto set = call.fields["set_id"].whole(0, magicMergeGame.rules.catalogSets - 1);
    if (!set || !turn.collectCatalogSet(*set + 1)) return turn.refuse("not_complete");
    return turn.reply();
}

Value collectMagicCatalog(Call& call)
{
    MergeTurn turn = magicTurn(call);
    return turn.collectCatalog() ? turn.reply() : turn.refuse("not_complete");
}

Value generateMagicCatalog(Call& call)
{
    MergeTurn turn = magicTurn(call);
    if (!turn.renewCatalog()) return turn.refuse("not_collected");
    Value reply = Value::table();
    // The event is told into an empty reply here, not through turn.reply, and the command is
    // registered without Grants, unlike those that collect prizes.
    EventRules::tell(call, magicMergeGame.id, reply);
    return reply;
}

const Command addMagicCommand(
    "magic_merge_add_dessert", [](Call& call) { return magicTurn(call).addDessert(); }, Command::Grants);
const Command sellMagicCommand(
    "magic_merge_sell_dessert", [](Call& call) { return magicTurn(call).sellDessert(); }, Command::Grants);
const Command magicMissionCommand(
    "magic_merge_collect_dessert_mission_prize", [](Call& call) { return magicTurn(call).collectMission(); },
    Command::Grants);
const Command saveMagicCommand("magic_merge_save_dessert_map",
                               [](Call& call) { return magicTurn(call).saveMap(); });
const ChipsUse magicChips("magic_merge", [](Call& call) { return magicTurn(call).spendChips(); });
const Command magicSetCommand("magic_merge_collect_catalog_set_reward", collectMagicSet, Command::Grants);
const Command magicCatalogCommand("magic_merge_collect_catalog_all_reward", collectMagicCatalog,
                                  Command::Grants);
const Command newMagicCatalogCommand("magic_merge_generate_catalog", generateMagicCatalog);

} // namespace
