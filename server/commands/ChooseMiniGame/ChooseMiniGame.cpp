// A chooser offers those of its games that run for as long as it does. Its state has their `act_id_list`
// and the chosen `act_id`. That game's state gets `is_finish` 1 at the end of each round, until the next
// choice. It begins with it, so that the player makes a first choice.

#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"

#include "rules/Games.h"
#include "server/EventRules.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <algorithm>
#include <functional>
#include <map>

namespace {

using Games::kChooser, Games::kChristmasConsole;
const std::map<int, std::vector<int>> kChoosableGames = {
    {kChooser,
     {Games::kThanksgivingDayMiniGames.id, Games::kBeerMiniGame2025.id, Games::kHauntTheHouseMiniGame2025.id,
      Games::kXmasMiniGame2025.id}},
    {kChristmasConsole, {Games::kChristmasMergeMiniGames.id, Games::kLaborMiniGame.id}}};

/// Also of a game that is left out.
Value storedState(const Player& player, int64_t id)
{
    return player.data["activity_data"][std::to_string(id)];
}

void beginChooser(int chooser, Call& call, const Value& state)
{
    auto runs = call.server.calendar.activitiesAt(call.now());
    Value offered = Value::table();
    for (int id : kChoosableGames.at(chooser))
        if (auto run = std::ranges::find(runs, id, &Calendar::Run::id);
            run != runs.end() && run->end >= state["end_ts"].integer())
            offered.add(id);
    state.set("act_id_list", offered);
    state.set("act_id", offered[1]);
    Value first = storedState(call.player(), offered[1].integer());
    if (chooser == kChooser && first && offered.length() > 1) first.set("is_finish", 1);
}

/// The game keeps its level and its prizes. One that was never played keeps all.
void leaveGame(Call& call, const Value& id)
{
    Value game = storedState(call.player(), id.integer());
    if (game["confirm_flag"] == 1 && game["round"] == 1) return;
    for (const char* count : {"token", "booster", "act_wild", "act_wild_2"})
        if (game.has(count)) game.set(count, 0);
    for (const Value& set : game["catalog"].list()) {
        if (set.placeOf(0) == 0) continue; // a complete set has paid, and must not pay again
        for (int piece = 1; set.has(piece); ++piece) set.set(piece, 0);
    }
    if (const TokenGame* rules = TokenGame::find(id.integer()))
        GameTurn(call, *rules, game).addTokens(0); // or the multiplier for the lost ones stays suggested
}

/// {id, new_act_id}. The reply has the states of chooser and game, by their ids; at Christmas as
/// `activity_data`. There, and for choosing the same game again, nothing is lost.
Value transferGame(Call& call)
{
    int own = call.fields["id"].countUpTo(INT32_MAX);
    Value chooser = kChoosableGames.contains(own) ? call.activity(own) : Value();
    if (!chooser) return call.refuse("no_activity");
    Value id = call.fields["new_act_id"];
    Value left = storedState(call.player(), chooser["act_id"].integer()),
          chosen = storedState(call.player(), id.integer());
    if (chooser["act_id_list"].placeOf(id) == 0 || !left || !chosen) return call.refuse("not_offered");

    if (own == kChooser && id != chooser["act_id"]) leaveGame(call, chooser["act_id"]);
    for (const Value& game : {left, chosen}) game.set("is_finish", 0);
    chooser.set("act_id", id);
    Value states{{std::to_string(own), chooser}, {std::to_string(id.integer()), chosen}};
    Value reply = own == kChooser ? states : Value{{"activity_data", states}};
    reply.set("cur_b_activity", id);
    return reply;
}

const EventRules chooserRules(kChooser, {.begin = std::bind_front(beginChooser, kChooser)});
const EventRules consoleRules(kChristmasConsole, {.begin = std::bind_front(beginChooser, kChristmasConsole)});
const Command transferGameCommand("transfer_game", transferGame);

} // namespace

bool ChooseMiniGame::isLeftOut(const Player& player, int id)
{
    return std::ranges::any_of(kChoosableGames, [&](const auto& offered) {
        Value chooser = storedState(player, offered.first);
        return chooser["act_id"] != id && chooser["act_id_list"].placeOf(id) > 0;
    });
}

void ChooseMiniGame::finishRound(Call& call, int id)
{
    if (call.activity(kChooser)["act_id"] == id) call.activity(id).set("is_finish", 1);
}
