// The yarn puzzle. The client's WoolSwipeController describes its state.

#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/Pass/PassMail.h"
#include "server/commands/WoolSwipe/Knit.h"

namespace {

/// The first is the guide's knit, which costs and pays nothing.
constexpr struct {
    int columns, rows, colors, slots;
} kKnitOfLevel[] = {{3, 3, 3, 4}, {5, 6, 5, 4},   {6, 6, 6, 4},   {7, 6, 7, 4},  {8, 6, 8, 5},
                    {9, 6, 9, 5}, {10, 6, 10, 6}, {11, 6, 11, 7}, {12, 7, 11, 7}};
/// Those that are easiest to tell apart come first.
constexpr int kYarnColors[] = {1, 5, 6, 3, 11, 8, 2, 4, 12, 10, 7, 9};
constexpr int kSpoolsPerChest = 5;

bool isPractice(const GameTurn& turn)
{
    return turn.state["practice"] == 1 && turn.level() == 1;
}

/// Shuffles until the knit can be unravelled without taking a spool off or cutting.
void castOn(GameTurn& turn)
{
    const auto& [columns, rows, colors, slots] = kKnitOfLevel[isPractice(turn) ? 0 : turn.level()];
    std::vector<int> palette = turn.shuffled(colors + 1);
    turn.state.set("level", turn.level());
    for (;;) {
        std::vector<int> stitches = turn.shuffled(columns * rows);
        for (int& stitch : stitches)
            stitch = kYarnColors[palette[(stitch - 1) / Knit::kSpoolLength % colors] - 1];
        if (Knit knit(stitches, columns, slots); knit.unravelsPlainly()) return knit.store(turn.state);
    }
}

void beginYarnGame(GameTurn& turn)
{
    turn.state.set("practice", turn.state["guide_once"].number() < 2 ? 1 : 0);
    turn.state.set("act_wild", 0);
    turn.state.set("chest", {{"progress", 0}, {"target", kSpoolsPerChest}});
}

/// A cut costs as many wilds as a spool costs tokens.
double savedCuts(const Value& state)
{
    return state["act_wild"].number();
}

const TokenGame yarnGame(Games::kWoolSwipe, {.moves = {10, 12, 14, 16, 18, 20, 22, 28},
                                             .deal = castOn,
                                             .begin = beginYarnGame,
                                             .savedMoves = savedCuts,
                                             .catalogSets = 3,
                                             .catalogPieces = 4});

/// Each further spool that one move fills pays more. A move opens one chest at most. The chest of a level's
/// last move holds scissors, so that a set's prize is never hidden in the level's.
void payFullSpools(GameTurn& turn, const Value& steps, bool endsLevel)
{
    constexpr double kPlaysPerSpool = 0.1, kScissorsChance = 0.15;
    Value chest = turn.state["chest"];
    for (int chain = 0; const Value& step : steps.list()) {
        if (!step["full"]) continue;
        turn.winCoins(kPlaysPerSpool * ++chain);
        chest.set("progress", chest["progress"].number() + 1);
    }
    if (chest["progress"].number() < kSpoolsPerChest) return;
    chest.set("progress", chest["progress"].number() - kSpoolsPerChest);
    if (endsLevel || turn.call.random().chance(kScissorsChance))
        turn.saveMoves("act_wild", 1);
    else
        turn.findCatalogPiece();
}

/// This game tells `catalog_set_reward` as {set id: {win}}, and the whole catalogue's as
/// `catalog_all_reward`.
Value withCatalogWins(Call& call, Value reply)
{
    auto winOf = [&](const Value& prize) -> Value {
        Value paid = Value::table();
        PassMail::merge(call, paid, prize);
        return {{"win", paid["coins"]}};
    };
    if (Value prize = reply["catalog_set_reward"]) {
        Value sets = Value::table();
        sets.set(reply["catalog_piece"][1].toText(), winOf(prize));
        reply.set("catalog_set_reward", sets);
    }
    if (Value prize = reply["catalog_grand_reward"]) reply.set("catalog_all_reward", winOf(prize));
    reply.set("catalog_grand_reward", {});
    return reply;
}

Value replyToWinding(GameTurn& turn, const Knit& knit, const Value& steps)
{
    knit.store(turn.state);
    if (!isPractice(turn)) {
        payFullSpools(turn, steps, knit.isUnravelled());
        if (knit.isUnravelled()) turn.passLevel();
    } else if (knit.isUnravelled()) {
        turn.state.set("practice", 0);
        turn.saveMoves("act_wild", 1); // the first scissors are a present
        castOn(turn);
    }
    return withCatalogWins(turn.call, turn.reply({{"step_list", steps}}));
}

Value replyWithKnit(const GameTurn& turn)
{
    Value reply = Value::table();
    EventRules::tell(turn.call, yarnGame.id, reply);
    return reply;
}

/// {map, platform, yarn}: the board that the player saw, and the colour. The reply has Knit's `step_list`.
Value putSpool(Call& call)
{
    GameTurn turn(call, yarnGame);
    for (const char* part : {"map", "platform"})
        if (!call.fields[part].sameAs(turn.state[part])) return turn.refuse("board_changed");
    Knit knit(turn.state);
    int color = call.fields["yarn"].countUpTo(INT32_MAX);
    if (call.fields["yarn"] != color || knit.spoolsLeft(color) == 0) return turn.refuse("no_such_spool");
    if (!knit.hasFreeSlot()) return turn.refuse("platform_full");
    if (!turn.pay(isPractice(turn) ? 0 : 1)) return turn.refuse("no_tokens");
    Value steps = knit.put(color);
    return replyToWinding(turn, knit, steps);
}

/// It costs as many wilds as a spool costs tokens.
Value cutKnitRow(Call& call)
{
    GameTurn turn(call, yarnGame);
    if (!turn.useMove("act_wild")) return turn.refuse("no_wild");
    Knit knit(turn.state);
    Value steps = knit.cutRow();
    return replyToWinding(turn, knit, steps);
}

/// {index}. It is free, but what the spool has wound pays nothing.
Value deleteSpool(Call& call)
{
    GameTurn turn(call, yarnGame);
    Knit knit(turn.state);
    if (!turn.isOpen() || !knit.removeSpool(call.fields["index"].integer()))
        return turn.refuse("no_such_spool");
    knit.store(turn.state);
    return replyWithKnit(turn);
}

/// The level begins again with another knit.
Value resetKnit(Call& call)
{
    GameTurn turn(call, yarnGame);
    if (!turn.isOpen()) return turn.refuse("not_open");
    castOn(turn);
    return replyWithKnit(turn);
}

const Command putSpoolCommand("wool_swipe_put_yarn_spool", putSpool, Command::Grants);
const Command cutKnitRowCommand("wool_swipe_cut_row", cutKnitRow, Command::Grants);
const Command deleteSpoolCommand("wool_swipe_delete_yarn_spool", deleteSpool);
const Command resetKnitCommand("wool_swipe_reset", resetKnit);

} // namespace
