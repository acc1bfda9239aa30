// The clover board. The client's LuckyCloverActController describes its state.

#include "rules/Games.h"
#include "rules/LuckyCloverMiniGame/CloverBoard.h"
#include "server/Levels.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

using namespace CloverBoard;

constexpr int kClover = Games::kLuckyCloverMiniGame.id;
enum AlbumCard { kMissing, kNew, kShown };

Value zeros(int count)
{
    Value list = Value::table();
    for (int i = 0; i < count; ++i) list.add(0);
    return list;
}

void beginBoard(GameTurn& turn)
{
    turn.state.set("pots", zeros(kPots));
    turn.state.set("fg_type", zeros(kPots));
    turn.state.set("catalog", zeros(kAlbumCards));
    turn.state.set("booster_end", 0);
}

/// The pots that have joined the free games are empty again.
void emptyPots(Call& call)
{
    Value state = call.activity(kClover);
    for (int pot = 1; pot <= kPots; ++pot)
        if (state["fg_type"][pot] != 0) state["pots"].set(pot, 0);
    state.set("fg_type", zeros(kPots));
}

const TokenGame cloverGame(Games::kLuckyCloverMiniGame, {.hasSwitch = true,
                                                         .moves = {8.5, 8.5, 8.5, 8.5},
                                                         .deal = [](GameTurn&) {}, // the pots outlast levels
                                                         .begin = beginBoard,
                                                         .multipliers = {1},
                                                         .boosterSeconds = kBoosterSeconds});
const FeatureTrip cloverTrip(Games::kLuckyCloverMiniGame, {.played = emptyPots});

// --- What is found ---

void fillPot(const GameTurn& turn, int pot, double coins)
{
    bool isBoosted = turn.state["booster_end"].integer() > turn.call.now();
    double filled = turn.state["pots"][pot].number() + coins * (isBoosted ? 2 : 1);
    turn.state["pots"].set(pot, std::min<double>(kPotSize, filled));
}

void showCards(const Value& album)
{
    for (int card = 1; card <= kAlbumCards; ++card)
        if (album[card] != kMissing) album.set(card, kShown);
}

/// Describes the card in `told`, and the box that it fills: {number, coins}. False when none is missing. Once
/// its box is paid, no card is new.
bool findAlbumCard(GameTurn& turn, const Value& told)
{
    Value album = turn.state["catalog"];
    std::vector<int> missing;
    for (int card = 1; card <= kAlbumCards; ++card)
        if (album[card] == kMissing) missing.push_back(card);
    if (missing.empty()) return false;
    int card = missing[static_cast<size_t>(turn.call.random().whole(0, std::ssize(missing) - 1))];
    album.set(card, kNew);
    told.set("album_card", card);
    int count = kAlbumCards + 1 - static_cast<int>(missing.size());
    for (int box = 1; const auto& [cards, plays] : kBoxes) {
        if (cards == count) {
            told.set("box", Value::list({box, turn.winCoins(plays)}));
            showCards(album);
        }
        ++box;
    }
    return true;
}

/// Takes what was found, and describes it in `told`.
void take(GameTurn& turn, const Find& find, const Value& told)
{
    auto draw = [&](const auto& finds, const char* name) {
        auto place = turn.call.random().whole(1, std::ssize(finds));
        told.set(name, place);
        take(turn, finds[place - 1], told);
    };
    if (find.kind == "wheel") return draw(kWheel, "wheel_res");
    if (find.kind == "card") return draw(kCards, "card_res");
    if (find.kind == "album" && findAlbumCard(turn, told)) return;
    if (find.kind == "clover") return turn.addTokens(find.amount);
    if (find.kind == "booster") {
        double kept = turn.state["chance"][GameFacts::kBoosterCard].number();
        return turn.state.set("chance", {{GameFacts::kBoosterCard, kept + 1}});
    }
    if (find.kind == "win" || find.kind == "album") return told.set("win", turn.winCoins(find.amount));
    for (int pot = 1; pot <= kPots; ++pot)
        if (find.kind == "pots" || find.kind.back() == '0' + pot) fillPot(turn, pot, find.amount);
    told.set("pots", turn.state["pots"].deepCopy());
}

const Symbol& drawSymbol(Random& random)
{
    int all = std::accumulate(std::begin(kSymbols), std::end(kSymbols), 0,
                              [](int sum, const Symbol& symbol) { return sum + symbol.weight; });
    auto ticket = random.whole(1, all);
    const Symbol* drawn = kSymbols;
    while ((ticket -= drawn->weight) > 0) ++drawn;
    return *drawn;
}

/// What the last spin has found is no longer new, and a full album begins again.
void closeAlbum(const Value& album)
{
    if (album.placeOf(kMissing) > 0) return showCards(album);
    for (int card = 1; card <= kAlbumCards; ++card) album.set(card, kMissing);
}

// --- A spin ---

/// The full pots, and those that join them. They make the free games longer, larger or wilder.
void winFeature(GameTurn& turn)
{
    Value types = zeros(kPots);
    for (int pot = 1; pot <= kPots; ++pot)
        types.set(pot, turn.state["pots"][pot].number() >= kPotJoins ? 1 : 0);
    turn.state.set("fg_type", types);
    FeatureTrip::Feature feature{
        .bet = std::round(Levels::defaultBet(turn.call.player()) * FeatureTrip::kBetShare),
        .games = types[1] == 1 ? 14 : 8,
        .rows = types[2] == 1 ? 5 : 3,
        .hammers = types[3] == 1 ? 8 : 0};
    turn.passLevel();
    cloverTrip.award(turn.call, feature);
}

/// The reply has the reels' keys as `result`, and a `finds` entry for each that is not empty: {cell}, and
/// what take() tells of it. A full pot wins the free games.
Value spinBoard(Call& call)
{
    constexpr int kFewestFinds = 3, kMostFinds = 6;
    GameTurn turn(call, cloverGame);
    if (FeatureTrip::waits(turn.state)) return turn.refuse("feature_waits");
    if (!turn.pay()) return turn.refuse("no_tokens");
    closeAlbum(turn.state["catalog"]);
    Value result = zeros(kCells), finds = Value::table();
    std::vector<int> cells = turn.shuffled(kCells);
    cells.resize(static_cast<size_t>(call.random().whole(kFewestFinds, kMostFinds)));
    std::ranges::sort(cells);
    for (int cell : cells) {
        const Symbol& symbol = drawSymbol(call.random());
        result.set(cell, symbol.key);
        Value told{{"cell", cell}};
        take(turn, symbol.find, told);
        finds.add(told);
    }
    if (turn.state["pots"].placeOf(kPotSize) > 0) winFeature(turn);
    return turn.reply({{"result", result}, {"finds", finds}});
}

const Command cloverSpin("lucky_clover_spin", spinBoard, Command::Grants);

} // namespace
