// The dice road. The client's CircusCarnivalController describes its state.

#include "rules/CircusCarnivalGame/CircusRoad.h"
#include "rules/Games.h"
#include "server/Levels.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>

namespace {

constexpr int kCarnival = Games::kCircusCarnivalGame.id;
constexpr double kPlaysPerCoins = 1; // of a cell or a side of the die
/// A feature begins as this, and grows on the way.
constexpr int kFirstGames = 5, kFirstRows = 3, kMostFeatureRows = 8;

const CircusRoad::Level& roadOf(const GameTurn& turn)
{
    return CircusRoad::levels()[static_cast<size_t>(turn.level() - 1)];
}

void beginFeature(const Value& state)
{
    state.set("fg_num", kFirstGames);
    state.set("row", kFirstRows);
    state.set("hammer", 0);
}

/// What the clown finds on each cell: "win", "delta_fg_num", "delta_hammer", "delta_row", "wheel" or
/// "card".
void layRoad(GameTurn& turn)
{
    const CircusRoad::Level& road = roadOf(turn);
    constexpr const char* kFinds[] = {"delta_fg_num", "delta_hammer", "", "card", "", "delta_hammer", ""};
    Value cells = Value::table();
    for (int cell = 1; cell < road.last; ++cell) {
        bool hasCoins = std::ranges::count(road.coinReward, cell) > 0;
        cells.add(hasCoins ? "win" : kFinds[turn.call.random().whole(0, std::ssize(kFinds) - 1)]);
    }
    cells.set(road.lastTwoReward, "delta_row");
    cells.set(static_cast<int>(turn.call.random().whole(road.last / 3, road.last / 3 + 2)), "delta_row");
    cells.set(static_cast<int>(turn.call.random().whole(4, 5)), "wheel");
    if (turn.level() > 1) cells.set(road.slide.from, turn.level() == 4 ? "delta_hammer" : "win");
    if (turn.level() > 1)
        cells.set(road.slide.to, turn.level() == 2   ? "delta_fg_num"
                                 : turn.level() == 3 ? "delta_hammer"
                                                     : "win");
    turn.state.set("cells", cells);
    turn.state.set("pos", 0);
    if (!FeatureTrip::waits(turn.state)) beginFeature(turn.state);
}

const TokenGame
    carnivalGame(Games::kCircusCarnivalGame,
                 {.hasSwitch = true, .moves = {7.5, 10, 11.6, 13}, .deal = layRoad, .multipliers = {1}});
const FeatureTrip carnivalTrip(Games::kCircusCarnivalGame,
                               {.played = [](Call& call) { beginFeature(call.activity(kCarnival)); }});

/// Adds what was found to the feature, or to what the move pays, and describes it: {kind: amount}.
Value find(GameTurn& turn, const std::string& kind, double amount)
{
    if (kind == "win") return {{kind, turn.winCoins(amount * kPlaysPerCoins)}};
    std::string field = kind.substr(std::string_view("delta_").size());
    double most = field == "row" ? kMostFeatureRows : 99;
    turn.state.set(field, std::min(most, turn.state[field].number() + amount));
    return {{kind, amount}};
}

/// The clown takes what lies on the cell, which stays for those who slide back.
Value land(GameTurn& turn, int cell)
{
    turn.state.set("pos", cell);
    std::string kind = turn.state["cells"][cell].text();
    Value step{{"pos", cell}};
    auto draw = [&](const auto& finds, const char* told) {
        auto place = turn.call.random().whole(1, std::ssize(finds));
        step.set(told, place);
        step.set("found", find(turn, finds[place - 1].kind, finds[place - 1].amount));
    };
    if (kind == "wheel") {
        draw(CircusRoad::kWheel, "wheel_res");
    } else if (kind == "card") {
        draw(CircusRoad::kCards, "card_res");
    } else if (!kind.empty()) {
        step.set("found", find(turn, kind, 1));
    }
    return step;
}

/// The reply has the die's `result`, the `side_win` of a coin side, and a `steps` entry for each cell at
/// which the clown stops: {pos, found}, with `wheel_res` or `card_res` if the find was drawn. At the road's
/// end the feature is won.
Value rollDie(Call& call)
{
    GameTurn turn(call, carnivalGame);
    if (FeatureTrip::waits(turn.state)) return turn.refuse("feature_waits");
    if (!turn.pay()) return turn.refuse("no_tokens");
    int side = static_cast<int>(call.random().whole(1, CircusRoad::kSides));
#ifdef VEXA_QA
    if (auto wish = call.fields["cheat"].integer(); wish >= 1 && wish <= CircusRoad::kSides)
        side = static_cast<int>(wish);
#endif
    Value steps = Value::table(), told{{"result", side}, {"steps", steps}};
    if (side > CircusRoad::kColours) {
        told.set("side_win", turn.winCoins(kPlaysPerCoins));
        return turn.reply(told);
    }
    const CircusRoad::Level& road = roadOf(turn);
    int cell = CircusRoad::cellAfter(static_cast<int>(turn.state["pos"].integer()), side, road.last);
    steps.add(land(turn, cell));
    if (cell == road.slide.from && cell > 0) steps.add(land(turn, road.slide.to));
    if (cell < road.last) return turn.reply(told);

    FeatureTrip::Feature feature{.bet =
                                     std::round(Levels::defaultBet(call.player()) * FeatureTrip::kBetShare),
                                 .games = static_cast<int>(turn.state["fg_num"].integer()),
                                 .rows = static_cast<int>(turn.state["row"].integer()),
                                 .hammers = static_cast<int>(turn.state["hammer"].integer()),
                                 .type = turn.level()};
    turn.passLevel();
    carnivalTrip.award(call, feature);
    return turn.reply(told);
}

const Command rollCommand("circus_journey_spin", rollDie, Command::Grants);

} // namespace
