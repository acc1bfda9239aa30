/*
 * Compares the mini-games' tokens and levels between client and server, and brings a game into a
 * wished state for a scenario. The comparison goes through the register of token games, and the
 * server's side also drops what the game chooser withholds from the client. The step works through
 * a game turn: it chooses the multiplier, fills albums, deals a level and writes raw fields last.
 * The two `almost` helpers leave a game one move from an end, so that a scenario can play that
 * move.
 */
#include "engine/core/Clock.h"
#include "rules/MergeGame/MergeMap.h"
#include "server/Levels.h"
#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioEvents.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

/// A game that was never played counts as none, since the client hears of a new run some seconds later.
Value miniGamesIn(const Value& states)
{
    Value games = Value::table();
    for (const auto& [id, game] : TokenGame::all()) {
        Value state = states[std::to_string(id)];
        // A state may carry its end under either name, and the later of the two counts.
        double end = std::max(state["end_ts"].number(), state["end_time"].number());
        // A game is left out if it is confirmed and still in round 1. One confirmed in round 2 is
        // compared, as is one in round 1 without the flag.
        if (end > Clock::wall() && (state["confirm_flag"] != 1 || state["round"] != 1))
            games.set(std::to_string(id),
                      Value::list({state[game->currency], state["booster"], state["round"],
                                   state["cur_level"], state["chosen_multi"]}));
    }
    return games;
}

/// The client is told nothing of a game that the chooser leaves out.
Value miniGamesOf(const Player& player)
{
    Value games = miniGamesIn(player.data["activity_data"]);
    for (const auto& [id, game] : TokenGame::all())
        if (ChooseMiniGame::isLeftOut(player, id)) games.set(std::to_string(id), {});
    // What the chooser leaves out is blanked after the games are gathered, so that the server's
    // side matches a client that never heard of them.
    return games;
}

const Holding miniGameHolding(
    "mini-games' tokens and levels", [] { return miniGamesIn(DataCenter::get("user.activity_data")); },
    miniGamesOf);

/// Each set then lacks its last piece.
void almostFill(const Value& album)
{
    // Walks down through nested tables and changes them in place. A lowest list of 4 pieces
    // becomes 1, 1, 1, 0.
    auto count = static_cast<int>(album.length());
    for (int place = 1; place <= count; ++place)
        album[place].isTable() ? almostFill(album[place]) : album.set(place, place < count ? 1 : 0);
}

/// A merge board's level then lacks one order, for a thing that is there.
void almostServe(const Value& state)
{
    constexpr int kScroll = 11;
    MergeMap map(state["map"]);
    // A full board has no room for the thing, so it is left as it was dealt, with its orders
    // untouched.
    auto free = map.firstEmpty();
    if (!free) return;
    map.at(*free) = kScroll;
    // The map object was built from the state, so the changed board has to be written back to it.
    state.set("map", map.toValue());
    // All orders are closed first and the first one is then reopened, asking for exactly the thing
    // just put on the board.
    for (const Value& order : state["mission_info"].list()) order.set("collected", 1);
    state["mission_info"][1].set("collected", 0);
    state["mission_info"][1].set("mission", Value::list({kScroll}));
}

// The steps build on each other: a level is dealt from the state prepared before it, `almost`
// changes the dealt board, and the raw fields come last so that they win over all of this.
void arrangeMiniGame(Call& call, const TokenGame& game, const Value& fields)
{
    GameTurn turn(call, game);
    if (!turn.state) throw std::runtime_error("the game is not running");
    // The multiplier goes through the turn, so that the game's own choosing takes place. The loop
    // further down then writes the same value again.
    if (Value multiplier = fields["chosen_multi"]) turn.chooseMultiplier(multiplier.number());
    if (fields["almost"]) {
        // A game whose state has neither album is not changed here, since an absent one has length
        // 0.
        for (const char* album : {"catalog", "illustrated_list"}) almostFill(turn.state[album]);
        // Only a game with a feature trip gets free games: three of them with two hammers, at a
        // tenth of the player's default bet.
        if (const FeatureTrip* trip = FeatureTrip::find(game.id))
            trip->award(call, {.bet = Levels::defaultBet(call.player()) / 10, .games = 3, .hammers = 2});
    }
    if (Value level = fields["cur_level"]) {
        // The level has to be in the state before the deal. An order can be left open on the board
        // only after it, as dealing sets up the level anew.
        turn.state.set("cur_level", level);
        game.rules.deal(turn);
        if (fields["almost"] && turn.state["mission_info"]) almostServe(turn.state);
    }
    // `secret` and `almost` steer this step and must not end up in the state, which the client may
    // see. The contents of `secret` go to the turn's secret part instead.
    for (const auto& [name, value] : fields.fields())
        if (name != "secret" && name != "almost") turn.state.set(name, value.deepCopy());
    for (const auto& [name, value] : fields["secret"].fields()) turn.secret.set(name, value.deepCopy());
}

const bool miniGameSteps = [] {
    Scenario::addStep(
        "game",
        "game NAME FIELDS: changes a mini-game on the server; after event, before start. `chosen_multi` is "
        "chosen, `almost` fills catalogue or album but for a piece of each set, has free games wait, and "
        "with `cur_level` leaves one order of a merge board; `cur_level` is dealt, `secret` has what the "
        "client is not told, and other fields (token) are written into the state",
        [](Scenario& scenario, Scenario::Line& line) {
            const TokenGame* game = TokenGame::find(ScenarioEvents::idOf(line.word()));
            if (!game) throw std::runtime_error("this is no mini-game");
            scenario.server().arrange(
                [game, fields = line.value()](Call& call) { arrangeMiniGame(call, *game, fields); });
        });
    return true;
}();

} // namespace
