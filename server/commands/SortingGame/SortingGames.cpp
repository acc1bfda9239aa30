// The two sorting games. The client's SortingGameController describes their state.

#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

// The item counts are indexed by level - 1, so levels run from 1 to 8, and no count may exceed
// kItemKinds.
constexpr int kItemKinds = 7, kItemsOfLevel[] = {3, 4, 4, 5, 5, 6, 6, 7};
const std::vector<double> kGuessesOfLevel = {2, 2, 2.5, 2.5, 2.5, 3, 3, 3.5};
constexpr size_t kKeptTries = 4;

// Draws the kinds for the level, then shuffles those same kinds again for the hidden order. The
// shown list and the secret thus hold the same items, each once, in unrelated orders.
void hideItems(GameTurn& turn)
{
    int count = kItemsOfLevel[turn.level() - 1];
    std::vector<int> kinds = turn.shuffled(kItemKinds);
    for (const char* list : {"item_list", "found_list", "try_list"}) turn.state.set(list, Value::table());
    turn.secret.set("order", Value::table());
    for (int place : turn.shuffled(count)) turn.secret["order"].add(kinds[place - 1]);
    for (int place = 0; place < count; ++place) {
        turn.state["item_list"].add(kinds[place]);
        // A 0 stands for a place not yet found; guessOrder passes the level when none is left.
        turn.state["found_list"].add(0);
    }
}

/// It has each item once, those that were found in their places.
bool isWholeGuess(const Value& state, const Value& guess)
{
    if (guess.count() != state["item_list"].length()) return false;
    for (const Value& item : state["item_list"].list()) {
        // Places count from 1, and 0 means absent. As the kinds differ and the lengths are equal,
        // finding every item proves that the guess repeats none.
        size_t place = guess.placeOf(item), found = state["found_list"].placeOf(item);
        if (place == 0 || (found > 0 && found != place)) return false;
    }
    return true;
}

/// {guess_list}. The reply has as `find_coins` what each item found has won.
Value guessOrder(Call& call, const TokenGame& game)
{
    constexpr double kPlaysPerFind = 0.1;
    GameTurn turn(call, game);
    Value guess = call.fields["guess_list"], found = turn.state["found_list"], tries = turn.state["try_list"];
    // Both checks stand before pay(), so that a malformed or repeated guess is refused before
    // anything is charged.
    if (!isWholeGuess(turn.state, guess)) return turn.refuse("bad_guess");
    for (const Value& tried : tries.list())
        if (tried["guess_list"].sameAs(guess)) return turn.refuse("already_tried");
    if (!turn.pay()) return turn.refuse("no_tokens");

    Value marks = Value::table();
    double findCoins = 0;
    for (int place = 1; guess[place]; ++place) {
        // A mark is 2 in the right place, 1 when one place off, and 0 beyond. With the order 5, 2,
        // 7, the guess 2, 5, 7 is marked 1, 1, 2.
        int distance = std::abs(static_cast<int>(turn.secret["order"].placeOf(guess[place])) - place);
        marks.add(std::max(0, 2 - distance));
        // An item found by an earlier guess still gets its mark, but must not win coins again.
        if (distance > 0 || found[place] != 0) continue;
        found.set(place, guess[place]);
        findCoins = turn.winCoins(kPlaysPerFind);
    }
    tries.add({{"guess_list", guess.deepCopy()}, {"mark_list", marks}});
    // Dropping the oldest try also lets that guess be made again, as only the kept ones are
    // compared.
    if (tries.length() > kKeptTries) tries.removeItem(1);
    if (found.placeOf(0) == 0) turn.passLevel();
    return turn.reply({{"find_coins", findCoins}});
}

const TokenGame turkeyGame(Games::kThanksgivingDayMiniGames, {.moves = kGuessesOfLevel, .deal = hideItems});
const TokenGame floralGame(Games::kMotherDayMiniGames,
                           {.sellsTokens = false, .moves = kGuessesOfLevel, .deal = hideItems});

const Command sortingCommands[] = {
    {"turkey_sorting_guess", [](Call& call) { return guessOrder(call, turkeyGame); }, Command::Grants},
    {"floral_sorting_guess", [](Call& call) { return guessOrder(call, floralGame); }, Command::Grants},
};

} // namespace
