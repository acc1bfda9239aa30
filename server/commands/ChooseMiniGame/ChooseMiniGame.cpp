// The chooser offers those of its games that run for as long as it does. Its state has their `act_id_list`
// and the chosen `act_id`. That game's state gets `is_finish` 1 at the end of each round, until the next
// choice. It begins with it, so that the player makes a first choice.

#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"

#include "server/EventRules.h"

#include <algorithm>

namespace {

constexpr int kChooser = 50061;
constexpr int kChoosableGames[] = {5002202, 5004802, 5005102, 5005502};

/// Also of a game that is left out.
Value storedState(const Player& player, int64_t id)
{
    return player.data["activity_data"][std::to_string(id)];
}

void beginChooser(Call& call, const Value& state)
{
    auto runs = call.server.calendar.activitiesAt(call.now());
    Value offered = Value::table();
    for (int id : kChoosableGames)
        if (auto run = std::ranges::find(runs, id, &Calendar::Run::id);
            run != runs.end() && run->end >= state["end_ts"].integer())
            offered.add(id);
    state.set("act_id_list", offered);
    state.set("act_id", offered[1]);
    Value first = storedState(call.player(), offered[1].integer());
    if (first && offered.length() > 1) first.set("is_finish", 1);
}

/// The game keeps its level and its prizes. One that was never played keeps all.
void leaveGame(const Value& game)
{
    if (game["confirm_flag"] == 1 && game["round"] == 1) return;
    for (const char* count : {"token", "booster", "act_wild", "act_wild_2"})
        if (game.has(count)) game.set(count, 0);
    for (const Value& set : game["catalog"].list()) {
        if (set.placeOf(0) == 0) continue; // a complete set has paid, and must not pay again
        for (int piece = 1; set.has(piece); ++piece) set.set(piece, 0);
    }
}

/// {id, new_act_id}. The reply's fields are states, by their ids. Choosing the same game again costs nothing.
Value transferGame(Call& call)
{
    Value chooser = call.fields["id"] == kChooser ? call.activity(kChooser) : Value();
    if (!chooser) return call.refuse("no_activity");
    Value id = call.fields["new_act_id"];
    Value left = storedState(call.player(), chooser["act_id"].integer()),
          chosen = storedState(call.player(), id.integer());
    if (chooser["act_id_list"].placeOf(id) == 0 || !left || !chosen) return call.refuse("not_offered");

    if (id != chooser["act_id"]) leaveGame(left);
    for (const Value& game : {left, chosen}) game.set("is_finish", 0);
    chooser.set("act_id", id);
    return {{std::to_string(kChooser), chooser}, {std::to_string(id.integer()), chosen}};
}

const EventRules chooserRules(kChooser, {.begin = beginChooser});
const Command transferGameCommand("transfer_game", transferGame);

} // namespace

bool ChooseMiniGame::isLeftOut(const Player& player, int id)
{
    Value chooser = storedState(player, kChooser);
    return chooser["act_id"] != id && chooser["act_id_list"].placeOf(id) > 0;
}

void ChooseMiniGame::finishRound(Call& call, int id)
{
    if (call.activity(kChooser)["act_id"] == id) call.activity(id).set("is_finish", 1);
}
