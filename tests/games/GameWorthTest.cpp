/*
 * Plays token games through a Gamer with scripted strategies and compares what a player spends and
 * wins with what the game's planned moves and token worth predict. A strategy reads the current
 * state and returns the next request, or a list of candidate requests, and keeps nothing between
 * calls; the tests repeat it until hasEndedRound(). The tests of worth first set a large token
 * balance, so that the drop from it is what was spent. Winnings are summed from the "win" field of
 * the replies and set against spent tokens times tokenWorth(), with oneDollarCoins() converting
 * between dollars and coins.
 */
#include "engine/core/Clock.h"
#include "rules/FatherMiniGame/CodeKeypad.h"
#include "rules/HauntTheHouseMiniGame2025/HauntedHouse.h"
#include "rules/LaborMiniGame/ToolPile.h"
#include "rules/MatchingPairs/PairsTable.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameConfig.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

// Sensible players play whole rounds on the server: they take as many moves, and pay as much, as planned.

namespace {

/// The first order that agrees with all marks on the board.
Value sensibleGuess(const Value& state)
{
    // The search may start from any arrangement, since next_permutation wraps round from the last
    // order to the first. It ends only if some order fits all marks, so contradictory marks would
    // loop forever.
    std::vector<int64_t> order;
    for (const Value& item : state["item_list"].list()) order.push_back(item.integer());
    auto agrees = [&] {
        for (const Value& tried : state["try_list"].list())
            for (int place = 0; place < std::ssize(order); ++place) {
                // placeOf counts from 1 and place from 0, hence the extra 1. An exact place earns
                // mark 2, a neighbouring one 1, anything farther 0: an item tried at place 3 and
                // now considered for index 1 is |3 - 1 - 1| = 1 away, so its mark must have been
                // 1.
                auto distance =
                    std::abs(static_cast<int>(tried["guess_list"].placeOf(order[place])) - 1 - place);
                if (tried["mark_list"][Value(tried["guess_list"].placeOf(order[place]))] !=
                    std::max(0, 2 - distance))
                    return false;
            }
        return true;
    };
    while (!agrees()) std::next_permutation(order.begin(), order.end());
    Value guess = Value::table();
    for (int64_t item : order) guess.add(item);
    return {{"guess_list", guess}};
}

/// Large packs first, and golden ones for the last quarter.
Value sensiblePack(const Value& state)
{
    int plates = 0, empty = 0;
    for (const Value& row : state["map"]["rows"].list()) {
        // Colours count from 1, the Char array from 0. A letter that its colour's set lacks could
        // not be filled by a cookie, so the board itself is checked on the way.
        for (char letter : row["word"].text())
            EXPECT_NE(WordsMiniGameConfig::Char[row["color"].integer() - 1].find(letter),
                      std::string_view::npos)
                << row["word"].text() << " has a letter without a cookie";
        for (const Value& filled : row["filled"].list()) ++plates, empty += filled == 0;
    }
    // Pack 2 is the large one and 3 the golden one. With 100 plates, 26 empty ones still ask for a
    // large pack, while 25 switch to golden.
    return {{"pack_type", empty * 4 > plates ? 2 : 3}};
}

/// A whole level's tries of a player who forgets nothing.
Value sensiblePairs(const Value& state)
{
    PairsTable table(state["map"]);
    // seen maps a face to the position where it was last turned up. It starts empty on each call,
    // so the whole level has to be planned in one go.
    Value cards = table.cardsThatAre(PairsTable::Hidden), seen = Value::table(), tries = Value::table();
    for (int next = 1; Value first = cards[next]; ++next) {
        // If the partner of the first card is known, no new card is turned; otherwise the second
        // is the next hidden one, and next moves on with it. Faces A B A B give the tries (1,2),
        // (3,1), (4,2).
        Value known = seen[table.faceAt(first)], second = known ? known : cards[++next];
        tries.add(Value::list({first, second}));
        if (table.faceAt(first) == table.faceAt(second)) continue;
        // The second card may complete a pair seen earlier, which costs one more try. With faces A
        // B C A the try (3,4) fails, but card 4 then goes with card 1.
        if (Value partner = seen[table.faceAt(second)]) tries.add(Value::list({second, partner}));
        for (const Value& pos : {first, second}) seen.set(table.faceAt(pos), pos);
    }
    return {{"matching_list", tries}};
}

/// All pairs that can be taken, one after the other.
Value sensibleTools(const Value& state)
{
    ToolPile pile(state);
    Value pairs = Value::table();
    // The pile here is a local model of the board. Each pair found must be played on it before the
    // next search, both to uncover what follows and to let the loop end.
    while (auto pair = pile.getCanEliminateBlocks()) {
        pairs.add(Value::list({pile.tile(pair->first), pile.tile(pair->second)}));
        // Lists count from 1, so the length is the index of the pair just added.
        pile.play(pairs[static_cast<int>(pairs.length())]);
    }
    return {{"eliminate_list", pairs}};
}

/// The boxes of goods that have been seen, and else those far from the edge and from opened ones.
Value sensibleCut(const Value& state)
{
    Value map = state["map"], seen = Value::table(), best;
    // A cell whose field 1 is 0 is open, and field 3 names its goods, with 0 for none. This pass
    // has to finish before the scoring, as goods may be seen further down than the box being
    // judged.
    for (const Value& row : map.list())
        for (const Value& cell : row.list())
            if (cell[1] == 0 && cell[3] != 0) seen.set(cell[3], true);
    for (int row = 1, most = -1; map[row]; ++row)
        for (int column = 1; Value cell = map[row][column]; ++column) {
            // Seen goods give 10, more than the 4 that closed neighbours can add together, so a
            // box of known goods beats all others. A neighbour beyond the edge adds nothing.
            int promise = seen.has(cell[3]) ? 10 : 0;
            for (const Value& near :
                 {map[row - 1][column], map[row + 1][column], map[row][column - 1], map[row][column + 1]})
                promise += near[1].number() > 0;
            // Because most starts at -1, even a box with promise 0 can be chosen. Among equals the
            // first in reading order stays.
            if (cell[1] == 0 || promise <= most) continue;
            most = promise;
            best = Value::list({row, column});
        }
    return {{"pos", best}, {"level", state["level"]}};
}

/// The egg that the numbers around it make the likeliest to hold a chick.
Value sensibleEgg(const Value& state)
{
    auto isClosed = [&](int egg) { return state["map"][egg + 1].number() > 0; };
    // Indexes run through rows of five, so row and column are compared separately: 4 and 5 follow
    // each other but lie at opposite ends of two rows and do not touch. An egg touches itself.
    auto touch = [](int a, int b) { return std::abs(a / 5 - b / 5) <= 1 && std::abs(a % 5 - b % 5) <= 1; };
    // Opened eggs keep -1, so that max_element prefers any closed egg, even one ruled out with 0.
    std::vector<double> chances(25, -1);
    for (int egg = 0; egg < 25; ++egg) {
        if (!isClosed(egg)) continue;
        // The starting chance applies to an egg about which no hint speaks, and is also the least
        // that an egg not ruled out can have.
        chances[egg] = 0.2;
        for (int nest = 0; nest < 25 && chances[egg] > 0; ++nest) {
            // Only opened nests without a chick are read for a hint.
            if (isClosed(nest) || !touch(egg, nest) || state["chick_list"].placeOf(nest + 1) > 0) continue;
            int closed = 0;
            for (int other = 0; other < 25; ++other) closed += isClosed(other) && touch(nest, other);
            // The division is sound because egg itself is closed and touches nest, so closed is at
            // least 1. A hint of 2 among 4 closed eggs gives each a share of 0.5.
            double share = state["hint_list"][nest + 1].number() / closed;
            // A hint of 0 rules the egg out for good, which also stops the loop over nests.
            // Otherwise the strongest hint counts: shares of 0.25 and 0.5 leave 0.5, not their
            // sum.
            chances[egg] = share > 0 ? std::max(chances[egg], share) : 0;
        }
    }
    return {{"pos", std::ranges::max_element(chances) - chances.begin() + 1}};
}

// One request to the server. The default fields let a strategy return only a command name when the
// move takes no parameters.
struct Move {
    const char* command;
    Value fields = Value::table();
};

/// Free moves first.
Move sensibleEggMove(const Value& state)
{
    // The thresholds of 2 here, in sensibleJump and in sensibleKey equal the multiplier that the
    // test sets with gamer.choose(2).
    if (state["wheel_token"].number() >= 2) return {"eggs_pick_spin"};
    if (state["act_wild"].number() >= 2) return {"eggs_pick_shoot"};
    return {"eggs_pick_knock", sensibleEgg(state)};
}

/// Two hats are worth their risk, a third is not.
Move sensibleJump(const Value& state)
{
    // An open hat offer is answered before anything else. It is continued until two hats are
    // lifted, and is_close = 1 then ends it.
    if (Value hats = state["hat_disconnection"]; !hats.empty())
        return {"ruri_zavude_hat", {{"is_close", hats["lifted"] == 2 ? 1 : 0}}};
    return {state["rocket"].number() >= 2 ? "ruri_zavude_fireworks" : "ruri_zavude_spin"};
}

/// The key that most warm ones touch, and no cold one.
Move sensibleKey(const Value& state, std::string_view alphabet)
{
    if (!state["marquee_info"].empty()) return {"crack_code_collect_marquee_reward"};
    if (state["tool"].number() >= 2) return {"crack_code_remove"};
    std::string best;
    // The worst possible promise is four cold neighbours, -400, so starting at -1000 still lets
    // some unguessed key be chosen.
    for (int key = 0, most = -1000; key < std::ssize(alphabet); ++key) {
        auto markAt = [&](int other) { return state["map"][std::string(1, alphabet[other])]; };
        if (markAt(key) != 0) continue;
        int promise = 0;
        for (int other = 0; other < std::ssize(alphabet); ++other) {
            // Keys lie in rows of five and only those sharing a side count, not diagonal ones.
            // Keys 4 and 5 differ by one row and four columns, which makes 5, so they are no
            // neighbours.
            if (std::abs(key / 5 - other / 5) + std::abs(key % 5 - other % 5) != 1) continue;
            // Mark 2 is warm and 1 is cold. A single cold neighbour outweighs the three warm ones
            // that could surround the key besides it: 3 - 100 = -97.
            promise += markAt(other) == 2 ? 1 : markAt(other) == 1 ? -100 : 0;
        }
        if (promise <= most) continue;
        most = promise;
        best = alphabet[key];
    }
    return {"crack_code_guess", {{"code", best}}};
}

/// Three guests at a time.
Move sensibleHaunt(const Value& state)
{
    Value persons = Value::list({1, 2, 3});
    // The pass is collected before further haunting, and a waiting pumpkin comes before a paid
    // move.
    if (HauntedHouse::reachedLevels(state) >= state["cur_level"].integer())
        return {"haunt_the_house_collect_pass"};
    if (Value pumpkin = state["pumpkin_list"][1])
        return {"haunt_the_house_pick_pumpkin", {{"pumpkin", pumpkin}, {"persons", persons}}};
    return {"haunt_the_house_haunt", {{"room", 1}, {"furniture", 1}, {"persons", persons}}};
}

TEST(GameWorth, gamesWithFreeMovesPayWhatTheirTokensAreWorth)
{
    constexpr double kTokens = 3000;
    const struct {
        int id;
        Move (*next)(const Value& state);
    } games[] = {{5005302, sensibleEggMove},
                 {5005102, sensibleHaunt},
                 {5004102, sensibleJump},
                 {5003902, [](const Value& state) { return sensibleKey(state, CodeKeypad::NumberCharMap); }}};
    for (const auto& [id, next] : games) {
        Gamer gamer(id);
        const TokenGame& game = *TokenGame::find(id);
        gamer.state().set("token", 1e6);
        double won = 0, rounds = 0;
        // The balance is looked at only between rounds, so the last round is played to its end and
        // somewhat more than kTokens may be spent. That is why the true spending is measured
        // afterwards.
        for (; gamer.state()["token"].number() > 1e6 - kTokens; ++rounds) {
            gamer.choose(2);
            do {
                auto [command, fields] = next(gamer.state());
                ASSERT_EQ(gamer.ask(command, fields)["error"].text(), "") << command;
                won += gamer.latest["win"].number();
            } while (!gamer.hasEndedRound());
        }
        double spent = 1e6 - gamer.state()["token"].number();
        double worth = spent * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
        double planned = std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
        EXPECT_NEAR(won / worth, 1, 0.15) << id;
        // Dividing by the multiplier 2 and by the rounds gives the moves of one round. If the
        // rules plan 20 moves, a round should cost about 40 tokens.
        EXPECT_NEAR(spent / 2 / rounds / planned, 1, 0.15) << id;
    }
}

TEST(GameWorth, roundsTakeTheMovesThatTheirPrizesAssume)
{
    constexpr int kRounds = 6;
    const struct {
        int id;
        const char* command;
        Value (*move)(const Value& state);
    } games[] = {{5002202, "turkey_sorting_guess", sensibleGuess},
                 {5003102, "matching_loves_matching", sensiblePairs},
                 {5001802, "tools_matching_eliminate", sensibleTools},
                 {5005402, "package_tracker_cut", sensibleCut},
                 {5004302, "words_game_get_cookie", sensiblePack}};
    for (const auto& [id, command, move] : games) {
        SCOPED_TRACE(command);
        Gamer gamer(id);
        const TokenGame& game = *TokenGame::find(id);
        gamer.state().set("token", 1e6);
        double won = 0; // without what the card album pays for the packs
        for (int round = 0; round < kRounds; ++round) {
            gamer.choose(10);
            do {
                ASSERT_EQ(gamer.ask(command, move(gamer.state()))["error"].text(), "");
                won += gamer.latest["win"].number();
            } while (!gamer.hasEndedRound());
        }
        double spent = 1e6 - gamer.state()["token"].number();
        // The plan is in tokens: rounds times multiplier 10 times the moves of all levels. Moves
        // adding up to 20 would give 6 * 10 * 20 = 1200.
        double planned =
            kRounds * 10 * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
        // Worth is taken from the planned tokens, not from the spent ones as in the test above, so
        // a strategy that plays too long does not raise the winnings expected of it.
        double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
        EXPECT_NEAR(spent / planned, 1, 0.2);
        EXPECT_NEAR(won / worth, 1, 0.25);
    }
}

// --- Clients that cheat: they know what is hidden from the player ---

/// Turns up a pair, or else a wrong one, whose partners then have been seen.
std::vector<Value> knownPairs(const Value& state)
{
    PairsTable table(state["map"]);
    Value cards = table.cardsThatAre(PairsTable::Hidden), first = cards[1];
    std::vector<Value> tries;
    // The test sends these tries in order until one is accepted, so matching pairs must come
    // before the wrong ones. Each pair appears in both orders, since both loops run over all
    // hidden cards.
    for (const Value& second : cards.list())
        for (const Value& other : cards.list())
            if (!(other == second) && table.faceAt(other) == table.faceAt(second))
                tries.push_back({{"matching_list", Value::list({Value::list({other, second})})}});
    for (const Value& second : cards.list())
        if (table.faceAt(first) != table.faceAt(second))
            tries.push_back({{"matching_list", Value::list({Value::list({first, second})})}});
    return tries;
}

/// Cuts the boxes with goods in them, or else an empty one.
std::vector<Value> knownBoxes(const Value& state)
{
    std::vector<Value> cuts;
    // Two passes over the same map put closed boxes with goods ahead of the empty ones, which are
    // the fallback when the server refuses the rest.
    for (bool hasGoods : {true, false})
        for (int row = 1; state["map"][row]; ++row)
            for (int column = 1; Value cell = state["map"][row][column]; ++column)
                if (cell[1] != 0 && (cell[3] != 0) == hasGoods)
                    cuts.push_back({{"pos", Value::list({row, column})}, {"level", state["level"]}});
    return cuts;
}

TEST(GameWorth, whoKnowsWhatIsHiddenGainsLittle)
{
    const int rounds = getenv("VEXA_LONG") ? 10 : 3;
    const struct {
        int id;
        const char* command;
        Value (*play)(const Value& state);
        std::vector<Value> (*cheat)(const Value& state);
    } games[] = {{5003102, "matching_loves_matching", sensiblePairs, knownPairs},
                 {5005402, "package_tracker_cut", sensibleCut, knownBoxes}};
    for (const auto& [id, command, play, cheat] : games) {
        double spent[2];
        // The flag doubles as the index: spent[0] belongs to the honest player, spent[1] to the
        // cheating one.
        for (bool cheats : {false, true}) {
            Gamer gamer(id);
            gamer.state().set("token", 1e6);
            for (int round = 0; round < rounds; ++round) {
                gamer.choose(10);
                do {
                    // The candidates are computed once from the state before the request, so the
                    // loop must stop at the first accepted one; the next pass works them out anew.
                    for (const Value& move : cheats ? cheat(gamer.state()) : std::vector{play(gamer.state())})
                        if (!gamer.ask(command, move)["error"]) break;
                    // latest holds the last reply, which is an error only if the whole list was
                    // refused.
                    ASSERT_EQ(gamer.latest["error"].text(), "") << command;
                } while (!gamer.hasEndedRound());
            }
            spent[cheats] = 1e6 - gamer.state()["token"].number();
        }
        // The honest player may need less than 1.2 times the cheater's tokens: 1100 against 1000
        // passes, 1200 against 1000 does not.
        EXPECT_LT(spent[0] / spent[1], 1.2) << command;
    }
}

/// He shoots at one kind with all that he has, picks shells, and deals the free blows to small fish.
double playFishingRound(Gamer& gamer, const Value& fish, int bet)
{
    double won = 0;
    // Errors are thrown because gtest's ASSERT macros return without a value and so cannot be used
    // in a function that returns a double.
    auto play = [&](const char* command, const Value& fields) {
        Value reply = gamer.ask(command, fields);
        if (reply["error"]) throw std::runtime_error(command + (": " + reply["error"].text()));
        won += reply["win"].number();
        Clock::advance(0.3);
    };
    gamer.choose(10);
    // The state is fetched once and read again after each request, so the loop relies on this
    // Value showing the server's changes.
    for (Value state = gamer.state(); state["level"].number() <= 20;) {
        bool isBlow = state["blow"]["left"].number() >= 1;
        if (!state["chest"].empty()) play("fishing_frenzy_collect_chest", {{"num", 1}});
        if (state["act_wild_2"].number() > 0) play("fishing_frenzy_freeze", Value::table());
        // act_wild tells how the shot is paid: 2 for a blow, 1 for a free shot, 0 for tokens. A
        // blow goes to fish {1, 9} instead of the one under test, whatever free shots are left.
        play("fishing_frenzy_capture", {{"fish", isBlow ? Value::list({1, 9}) : fish},
                                        {"bet", bet},
                                        {"act_wild", isBlow                           ? 2
                                                     : state["act_wild"].number() > 0 ? 1
                                                                                      : 0}});
        // A level above cur_level means that a pass waits to be collected. After level 20 there is
        // none to collect, and the reset below ends the round.
        if (state["level"].number() > state["cur_level"].number() && state["level"].number() <= 20)
            play("fishing_frenzy_collect_pass", {{"type", 2}});
    }
    play("fishing_frenzy_reset", Value::table());
    EXPECT_TRUE(gamer.hasEndedRound());
    return won;
}

TEST(GameWorth, whateverFishAShotHitsItIsWorthItsTokens)
{
    const int rounds = getenv("VEXA_LONG") ? 12 : 3;
    const struct {
        int set, position, bet;
    } prey[] = {{1, 1, 2}, {2, 6, 5}, {3, 1, 5}, {4, 2, 5}, {4, 3, 5}};
    for (const auto& [set, position, bet] : prey) {
        Gamer gamer(5003802, 1'000'000);
        gamer.state().set("token", 1e7);
        double won = 0;
        for (int round = 0; round < rounds; ++round)
            won += playFishingRound(gamer, Value::list({set, position}), bet);
        // This worth is in dollars, so the coins won are converted below before the two are
        // compared.
        double worth = (1e7 - gamer.state()["token"].number()) * TokenGame::find(gamer.id)->tokenWorth();
        EXPECT_NEAR(won / Levels::oneDollarCoins(gamer.player()) / worth, 1, 0.2) << set << ' ' << position;
    }
}

TEST(GameWorth, theHotelWithItsDoorGamesAndLotteryPaysWhatItsKeysAreWorth)
{
    Gamer gamer(5005702);
    Value state = gamer.state();
    state.set("token", 1e6);
    double won = 0; // without the coins of the album's sets
    auto play = [&](const char* command, const Value& fields) {
        Value reply = gamer.ask(command, fields);
        if (reply["error"]) throw std::runtime_error(command + (": " + reply["error"].text()));
        won += reply["win"].number();
        return reply;
    };
    int duds = 0;
    for (int round = 0; round < 8; ++round) {
        gamer.choose(10);
        for (int door = 1; state["confirm_flag"] == 0; ++door) {
            // Wishes are used up before the next door is opened, and a pull may win another one,
            // so the count is read afresh each time.
            while (state["act_wild"].number() > 0) {
                play("wish_hotel_make_a_wish", {{"index", 6}});
                play("wish_hotel_pull", Value::table());
            }
            play("wish_hotel_choose_door", {{"pos", door}});
            if (gamer.hasPassedLevel) { // behind it was the lift
                // The loop's ++door turns this into 1, the first door of the new level.
                door = 0;
                continue;
            }
            Value room = state["door"][door][1];
            // While a door game runs, the server must refuse any other door.
            if (room == "detective" || room == "firework") {
                EXPECT_EQ(gamer.ask("wish_hotel_choose_door", {{"pos", door + 1}})["error"].text(),
                          "door_game_unfinished");
            }
            // Field 2 of a door stays at 2 while its game runs. Detective boxes are opened one
            // after the other, whereas the firework gets the same position each time.
            for (int box = 1; state["door"][door][2] == 2; ++box) {
                Value reply = room == "detective" ? play("wish_hotel_play_detective", {{"pos", box}})
                                                  : play("wish_hotel_play_firework", {{"pos", 1}});
                // Counts the games whose final play won nothing; the test needs at least one, to
                // show that such endings occur.
                duds += state["door"][door][2] != 2 && reply["win"].number() == 0;
            }
        }
    }
    double worth = (1e6 - state["token"].number()) * TokenGame::find(gamer.id)->tokenWorth();
    EXPECT_NEAR(won / Levels::oneDollarCoins(gamer.player()) / worth, 1, 0.2);
    EXPECT_GT(duds, 0);
    EXPECT_GT(state["catalog_round"].number(), 2);
    EXPECT_DOUBLE_EQ(state["catalog_grand"]["cash"].number(), 1.2 * 9 * 0.25 * 10 * 0.008);
}

TEST(GameWorth, aHotelWishIsOnePullAtTheMultiplierItWasWonAt)
{
    // Both directions are tried, so a pull that used the current multiplier would fail either way:
    // a wish won at 20 must give 60 chips even at 1, and one won at 1 only 3 even at 20.
    for (auto [wonAt, pulledAt] : {std::pair(20, 1), std::pair(1, 20)}) {
        Gamer gamer(5005702);
        Value state = gamer.state();
        gamer.choose(wonAt);
        // Level 20 is the last, and with the lift as the only room the first door ends the round,
        // so no other room can interfere.
        state.set("cur_level", 20);
        gamer.player().of("game_secrets")["5005702"].set("rooms", Value::list({"lift"}));
        gamer.ask("wish_hotel_choose_door", {{"pos", 1}});
        ASSERT_TRUE(gamer.hasEndedRound());
        gamer.choose(pulledAt);
        for (int pull = 0; pull < 3; ++pull) { // the roof's wishes
            // Set again before each wish, so that the very next pull is the one that grants it.
            state.set("pulls_to_wish", 1);
            gamer.ask("wish_hotel_make_a_wish", {{"index", 7}}); // three chips
            EXPECT_EQ(gamer.ask("wish_hotel_pull")["result_list"][2][2]["chips"].number(), 3 * wonAt);
        }
        // The three pulls have used up the wishes, so a fourth must be refused.
        EXPECT_EQ(gamer.ask("wish_hotel_pull")["error"].text(), "no_wishes");
    }
}

} // namespace
