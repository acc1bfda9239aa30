// The summer dice game. The client's SummerActController describes its state.

#include "rules/Games.h"
#include "rules/SummerMiniGame/SummerRing.h"
#include "server/Levels.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/Pass/PassMail.h"

#include <cmath>

namespace {

constexpr int kBeach = Games::kSummerMiniGame.id;
constexpr double kPlaysPerCoins = 0.35, kPlaysPerWheel = 3;
/// A feature begins as this, and grows on the way.
constexpr int kBeachRows = 3, kMostBeachRows = 8;

// Resets what grows along the ring. It runs when the run begins and again once a feature has been
// played, so each feature starts small. The album and the chance cards are left alone here and
// carry over from lap to lap.
void beginParty(const Value& state)
{
    state.set("board", kBeachRows);
    state.set("wild", 0);
    state.set("wild_list", Value::table());
}

/// The album outlasts player levels, so its prizes are in cash.
void beginBeachRun(GameTurn& turn)
{
    beginParty(turn.state);
    for (const char* map : {"catalog", "chance"}) turn.state.set(map, Value::table());
    double token = turn.game.tokenWorth();
    // The three prizes stand in the order of SummerRing::kBoxes, because dueBoxes pairs them by
    // position.
    turn.state.set("catalog_reward", Value::list({{{"cash", token}},
                                                  {{"cash", token * 2}, {"chips", 5}},
                                                  {{"cash", token * 4}, {"card", Value::list({0, 1})}}}));
}

// Looks up the prizes of the boxes that are due, without marking them as paid. Collecting and the
// end of the run both use it, so they agree on what is owed.
Value dueBoxes(const Value& state)
{
    SummerRing::Collection cards(state["catalog"]);
    Value prizes = Value::table();
    for (int box = 1; int threshold : SummerRing::kBoxes) {
        if (cards.isDue(threshold)) prizes.add(state["catalog_reward"][box]);
        ++box;
    }
    return prizes;
}

// Boxes still due when the run ends are put into the mail, one prize for each.
void leaveBoxes(Call& call, const Value& state, const Value& mail)
{
    for (const Value& prize : dueBoxes(state).list()) PassMail::add(call, mail, "prize", prize);
}

// Dealing a level puts the piece back at the start. Wheel spins not yet used count as saved moves,
// three plays for each.
const TokenGame
    beachGame(Games::kSummerMiniGame,
              {.hasSwitch = true,
               .sellsTokens = false,
               .moves = {7, 7, 7, 7},
               .deal = [](GameTurn& turn) { turn.state.set("pos", 0); },
               .begin = beginBeachRun,
               .savedMoves = [](const Value& state) { return kPlaysPerWheel * state["wheel"].number(); },
               .end = leaveBoxes,
               .multipliers = {1},
               .boosterSeconds = 15 * 60});
const FeatureTrip beachTrip(Games::kSummerMiniGame,
                            {.played = [](Call& call) { beginParty(call.activity(kBeach)); }});

// --- The ring ---

/// One that the player lacks, or else coins.
Value findBeachCard(GameTurn& turn)
{
    // Listing the missing cards first means that a find is never a duplicate. The bounds of
    // whole() are inclusive, so an empty list has to be dealt with before the draw.
    std::vector<const char*> missing;
    for (const char* card : SummerRing::kCatalog)
        if (!turn.state["catalog"].has(card)) missing.push_back(card);
    if (missing.empty()) return {{"win", turn.winCoins(kPlaysPerCoins)}};
    const char* found = missing[turn.call.random().whole(0, std::ssize(missing) - 1)];
    // A new card is stored as 1; collectBeachCards rewrites the cards as 2 when boxes are paid.
    turn.state["catalog"].set(found, 1);
    return {{"catalog", found}};
}

/// Adds what was found to the player's things, and describes it: {kind: amount}.
Value takeFind(GameTurn& turn, std::string_view kind, int amount)
{
    // Coins and album cards return early, because their reply tells what was won and not the
    // amount passed in. The other kinds change one part of the state: with 7 rows, a find of 2
    // more stops at kMostBeachRows, 8.
    const Value& state = turn.state;
    if (kind == "win") return {{kind, turn.winCoins(amount * kPlaysPerCoins)}};
    if (kind == "catalog") return findBeachCard(turn);
    if (kind == "wheel") turn.saveMoves("wheel", amount);
    if (kind == "delta_fg_num") state["wild_list"].add(amount);
    if (kind == "delta_wild") state.set("wild", state["wild"].number() + amount);
    if (kind == "delta_board")
        state.set("board", std::min<double>(kMostBeachRows, state["board"].number() + amount));
    return {{kind, amount}};
}

// Moves the piece and records the stop. A chance cell draws a card, which is kept, sends the piece
// on, or gives a find at once. The whirlpool calls this method again for the wheel's cell, so one
// roll then has two steps and `pos` ends at the second.
void landOnRing(GameTurn& turn, int cell, const Value& steps)
{
    turn.state.set("pos", cell);
    Value step{{"pos", cell}};
    // The step joins the list before its find is known, so that a whirlpool's own stop comes
    // before the one it leads to. What is set on it afterwards still shows in the list.
    steps.add(step);
    std::string_view kind = SummerRing::kCells[cell];
    if (kind != "chance") return step.set("found", takeFind(turn, kind, 1));

    // Cards are numbered from 1 for the client and for the keys of `chance`, hence the - 1 for the
    // table.
    auto number = turn.call.random().whole(1, std::ssize(SummerRing::kChances));
    const SummerRing::Chance& card = SummerRing::kChances[number - 1];
    step.set("card_res", number);
    std::string key = std::to_string(number);
    if (key == GameFacts::kBoosterCard || key == SummerRing::kChoiceCard)
        turn.state["chance"].set(key, turn.state["chance"][key].number() + 1);
    else if (card.kind == std::string_view("whirlpool"))
        landOnRing(turn, SummerRing::kWheelCell, steps);
    else
        step.set("found", takeFind(turn, card.kind, card.amount));
}

/// {step}: the side that the player has chosen, for which he needs the card. The reply has the die's
/// `result`, and a `steps` entry for each cell at which the piece stops: {pos, found}, with `card_res` on a
/// chance cell. At the lap's end the feature is won.
Value rollBeachDie(Call& call)
{
    GameTurn turn(call, beachGame);
    if (FeatureTrip::waits(turn.state)) return turn.refuse("feature_waits");
    Value chosen = call.fields["step"], kept = turn.state["chance"];
    // The die is drawn even if the player has chosen a side, which then replaces it.
    int64_t side = call.random().whole(1, SummerRing::kSides);
    if (chosen) {
        side = chosen.integer();
        if (kept[SummerRing::kChoiceCard].number() < 1) return turn.refuse("no_card");
        if (side < 1 || side > SummerRing::kSides) return turn.refuse("no_such_side");
    }
    // All checks of the chosen side come before the payment, and the card is spent only after it,
    // so a refused roll costs no card.
    if (!turn.pay()) return turn.refuse("no_tokens");
    if (chosen) kept.set(SummerRing::kChoiceCard, kept[SummerRing::kChoiceCard].number() - 1);

    // The reply holds the same `steps` table that landOnRing fills below, so it needs no second
    // assignment.
    Value steps = Value::table(), told{{"result", side}, {"steps", steps}};
    // Reaching kLap or passing it ends the lap, and the surplus is dropped: from kLap - 2, a 5 is
    // told as a stop at kLap.
    int cell = static_cast<int>(turn.state["pos"].integer() + side);
    if (cell < SummerRing::kLap) {
        landOnRing(turn, cell, steps);
        return turn.reply(told);
    }
    steps.add({{"pos", SummerRing::kLap}});
    // What the lap gathered sets the size of the feature, so it has to be read before beginParty
    // resets it. The bet is fixed here from the player's present level.
    beachTrip.award(call, {.bet = std::round(Levels::defaultBet(call.player()) * FeatureTrip::kBetShare),
                           .games = SummerRing::freeGames(turn.state["wild_list"]),
                           .rows = static_cast<int>(turn.state["board"].integer()),
                           .hammers = static_cast<int>(turn.state["wild"].integer())});
    turn.passLevel();
    return turn.reply(told);
}

// --- Wheel and boxes ---

Value spinBeachWheel(Call& call)
{
    // Uses up a saved spin instead of paying a token. The slot is told from 1, while the table
    // starts at 0.
    GameTurn turn(call, beachGame);
    if (!turn.useMove("wheel")) return turn.refuse("no_spin");
    auto slot = call.random().whole(1, std::ssize(SummerRing::kWheelDice));
    turn.addTokens(SummerRing::kWheelDice[slot - 1]);
    return turn.reply({{"wheel_res", slot}, {"delta_dice", SummerRing::kWheelDice[slot - 1]}});
}

/// Pays all boxes that are due. The last one empties the catalogue.
Value collectBeachCards(Call& call)
{
    GameTurn turn(call, beachGame);
    // The due prizes are worked out from the old catalogue, before it is replaced below.
    Value due = dueBoxes(turn.state), catalog = Value::table();
    if (due.length() == 0) return turn.refuse("no_box");
    for (const Value& prize : due.list()) turn.win(prize);
    // With cards still missing, those held are carried over as 2. With the album full, the new
    // table stays empty and collecting starts again.
    if (SummerRing::Collection(turn.state["catalog"]).cards < std::ssize(SummerRing::kCatalog))
        for (const auto& [card, state] : turn.state["catalog"].fields()) catalog.set(card, 2);
    turn.state.set("catalog", catalog);
    return turn.reply();
}

const Command beachRollCommand("riches_roller_roll", rollBeachDie, Command::Grants);
const Command beachWheelCommand("riches_roller_spin", spinBeachWheel, Command::Grants);
const Command beachCatalogCommand("riches_roller_collect_catalog", collectBeachCards, Command::Grants);

} // namespace
