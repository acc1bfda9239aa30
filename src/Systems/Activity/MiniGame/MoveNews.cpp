#include "src/Systems/Activity/MiniGame/MoveNews.h"

#include "rules/MiniGame/GameLevels.h"
#include "src/Systems/CommonRewards/Rewards.h"

#include <algorithm>

namespace {

/// Only what was paid can have been won: an older state may have taken the place of a newer one. How much was
/// paid, the reply's own fields tell.
void name(const GameFacts& game, const Value& reply, const char* field, const Value& prize)
{
    if (prize.empty() || reply.has(field) || Rewards::paid(reply).empty()) return;
    reply.set(field, prize.deepCopy());
    // Without a sum, prizes count as paid. That holds for those that the server has named, not for this one.
    if (!game.namesPrizes && !reply.has("win")) reply.set("win", 0);
}

void nameLevels(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    Value prizes = before["pass_level_reward"], passed = Value::table();
    Value grand = before["grand_reward"]; // else it is the last of these prizes
    if (!grand) grand = prizes[Value(prizes.length())];
    int from = GameLevels::next(before), to = GameLevels::next(now);
    int last = static_cast<int>(prizes.length()) - game.listsGrandPrize;
    bool asksAgain =
        now["confirm_flag"] == 1 && before["confirm_flag"] != 1; // for the next round's multiplier
    bool isRound = to == 1 && (from > 1 || asksAgain);
    for (int level = from; level <= last && (isRound || level < to); ++level)
        passed.add(level == last && !game.listsGrandPrize ? grand : prizes[level]);
    name(game, reply, "pass_level_reward", passed);
    if (isRound && game.listsGrandPrize) name(game, reply, "grand_reward", grand);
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
    if (!game.namesPrizes) name(game, reply, "catalog_set_reward", sets);
    if (isNew && !reply.has("catalog_all_reward"))
        name(game, reply, "catalog_grand_reward", before[game.catalogGrandField]);
}

void nameSpinTokens(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    if (!reply.has(game.progressKey()) || reply.has(game.tokenKey())) return;
    double more = now[game.currency].number() - before[game.currency].number();
    reply.set(game.tokenKey(), std::max(0.0, more - MoveNews::tokensFromLadder(game, reply)));
}

} // namespace

void MoveNews::spellOut(const GameFacts& game, const Value& reply, const Value& before, const Value& now)
{
    namePass(game, reply);
    nameSpinTokens(game, reply, before, now);
    if (!game.namesPrizes) nameLevels(game, reply, before, now);
    nameSets(game, reply, before, now);
}

double MoveNews::tokensFromLadder(const GameFacts& game, const Value& spinReply)
{
    Value ladder = spinReply["challenge_res"];
    return ladder[std::to_string(game.id) + "_token"].number(ladder[game.tokenKey()].number());
}

void MoveNews::namePass(const GameFacts& game, const Value& told)
{
    if (game.pass == 0) return;
    if (told.has("pass") || told.has("delta_pass")) told.set("pass_id", game.pass);
    for (const auto& [name, field] : told.fields())
        if (field.isTable() && !name.text().starts_with("activity_data")) namePass(game, field);
}
