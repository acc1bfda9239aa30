#include "src/Systems/Activity/MiniGame/MoveNews.h"

#include "rules/MiniGame/GameLevels.h"
#include "src/Systems/CommonRewards/Rewards.h"

namespace {

/// Only what was paid can have been won: an older state may have taken the place of a newer one. How much was
/// paid, the reply's own fields tell.
void name(const Value& reply, const char* field, const Value& prize)
{
    if (prize.empty() || reply.has(field) || Rewards::paid(reply).empty()) return;
    reply.set(field, prize.deepCopy());
    if (!reply.has("win")) reply.set("win", 0);
}

void nameLevels(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    Value prizes = before["pass_level_reward"], passed = Value::table();
    int from = GameLevels::next(before), to = GameLevels::next(now);
    int last = static_cast<int>(prizes.length()) - game.listsGrandPrize;
    bool isRound = from > 1 && to == 1;
    for (int level = from; level <= last && (isRound || level < to); ++level) passed.add(prizes[level]);
    name(reply, "pass_level_reward", passed);
    if (isRound && game.listsGrandPrize) name(reply, "grand_reward", prizes[last + 1]);
}

/// A full catalogue begins anew, with fewer pieces than before.
void nameSets(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    auto isWon = [&game](const Value& state, int set) {
        return game.collectsSets
                   ? state[game.setsCollectedField][set] == 1 || state[game.catalogSetField][set].empty()
                   : state[game.catalogField][set].placeOf(0) == 0;
    };
    auto missing = [&game](const Value& state) {
        int pieces = 0;
        for (const Value& set : state[game.catalogField].list())
            for (const Value& piece : set.list()) pieces += piece == 0;
        return pieces;
    };
    bool isNew = missing(now) > missing(before);
    Value sets = Value::table();
    for (int set = 1; before[game.catalogField][set].isTable(); ++set)
        if (!isWon(before, set) && (isNew || isWon(now, set))) sets.add(before[game.catalogSetField][set]);
    name(reply, "catalog_set_reward", sets);
    if (isNew) name(reply, "catalog_grand_reward", before[game.catalogGrandField]);
}

} // namespace

void MoveNews::spellOut(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    if (game.namesPrizes) return;
    nameLevels(game, reply, before, now);
    nameSets(game, reply, before, now);
}
