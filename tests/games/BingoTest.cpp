/*
 * Plays a bingo mini game through its commands, as a client would, and compares its state and
 * prizes with what the rules plan. Most tests lay a card directly into the state of a Gamer, send
 * one or more moves with askBingo() and look at the answer or the changed state. One plays whole
 * rounds with a simple strategy to measure tokens spent and coins won.
 */
#include "engine/core/Json.h"
#include "rules/BeerMiniGame2025/BingoCard.h"
#include "rules/MiniGame/GameLevels.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

constexpr int kBingoGame = 5004802;

// Grants 20 tokens through the regular path, so a test can see what a booster adds. It is built
// before the tests run, and gamer.ask() finds it by its name.
const Command bingoTokensGrant(
    "test_bingo_tokens",
    [](Call& call) {
        return call.grant({{"5004802_token", 20}});
    },
    Command::Grants);

// Puts the game's prefix before the move: "spin" is sent as "beer_bingo_bash_spin".
Value askBingo(Gamer& gamer, const std::string& move, const Value& fields = Value::table())
{
    return gamer.ask(("beer_bingo_bash_" + move).c_str(), fields);
}

/// Place 1 has the number 1 and so on. Those up to `marked` are marked.
void layBingoCard(Gamer& gamer, int marked, const char* fields)
{
    BingoCard card{gamer.state()};
    for (int place = 1; place <= BingoCard::kPlaces; ++place) {
        card.cell(place).set(1, place);
        card.cell(place).set(2, place <= marked ? 1 : 0);
    }
    // Set after the cells, field by field, so a test names only what differs from the state that
    // is there.
    for (const auto& [name, value] : json::parse(fields).value.fields()) card.state.set(name, value);
}

/// Takes all extra spins, and puts wilds where lines are nearly complete.
Value playBingoSensibly(Gamer& gamer)
{
    // The order matters: a waiting wild blocks the spin and the next card, so wilds go first. Then
    // come the wheel, the level prizes, which also block the next card, and the next card once
    // this one is over.
    BingoCard card{gamer.state()};
    int best = 0;
    double bestWorth = 0;
    for (int place : card.openPlaces()) {
        double worth = 0;
        // A line through the place adds 1 / 2^open: a half with one open cell, a quarter with two.
        // A place that completes a line thus outweighs one in a line that has barely begun.
        for (int line = 1; line <= BingoCard::kLines; ++line)
            worth += static_cast<double>(std::ranges::count(BingoCard::placesOf(line), place)) /
                     (1 << card.openIn(line));
        // Skips places that no waiting wild fits. If none is left, best stays 0 and the play goes
        // on below.
        if (card.wildFor(place) > 0 && worth > bestWorth) best = place, bestWorth = worth;
    }
    if (best > 0) return askBingo(gamer, "use_wild", {{"index", card.wildFor(best)}, {"pos", best}});
    if (card.state["wheel_spin"] != 0) return askBingo(gamer, "wheel_spin");
    if (card.reachedLevels() >= card.state["cur_level"].integer())
        return askBingo(gamer, "collect_pass", {{"type", GameLevels::kCollectAll}});
    if (card.isOver()) return askBingo(gamer, "next_card");
    // Type 2 needs act_wild, so it is chosen only while there is some.
    return askBingo(gamer, "spin", {{"type", card.state["act_wild"] != 0 ? 2 : 1}});
}

TEST(Bingo, roundsTakeTheSpinsThatTheirPrizesAssume)
{
    constexpr int kRounds = 12;
    Gamer gamer(kBingoGame);
    const TokenGame& game = *TokenGame::find(kBingoGame);
    // Far more tokens than the rounds should take, so the difference at the end is what was spent.
    gamer.state().set("token", 1e6);
    double won = 0; // without the coins of card sets that the packs complete
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(1);
        do {
            won += playBingoSensibly(gamer)["win"].number();
            // The strategy may send only moves that the rules allow; a refusal means that it and
            // the rules disagree.
            ASSERT_EQ(gamer.latest["error"].text(), "");
        } while (!gamer.hasEndedRound());
    }
    // The moves of one round, summed over its parts, times the 12 rounds.
    double planned = kRounds * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    // Both ratios may be off by a fifth either way, as the play depends on chance.
    EXPECT_NEAR((1e6 - gamer.state()["token"].number()) / planned, 1, 0.2);
    EXPECT_NEAR(won / worth, 1, 0.2);
}

TEST(Bingo, refusedMovesChangeNothing)
{
    // A finished card with wilds still waiting. The index in use_wild counts the five entries of
    // spin_res from 1, so index 1 is refused as "no_wild" while 4 and 5 are wilds.
    const char* wild = R"({"spin_res": [70, 70, 8, 101, 102], "spin": 12, "bingo_count": 24})";
    const struct {
        const char *state, *move, *fields, *error;
    } cases[] = {
        {R"({"token": 0})", "spin", R"({"type": 2})", "no_tokens"},
        {R"({"act_wild": 0})", "spin", R"({"type": 2})", "no_gold_token"},
        {R"({"spin": 12, "extra_spin": 5})", "spin", R"({"type": 1})", "card_over"},
        {"{}", "spin", R"({"type": 3})", "no_such_spin"},
        {wild, "spin", R"({"type": 1})", "wild_waits"},
        {wild, "use_wild", R"({"index": 1, "pos": 6})", "no_wild"},
        {wild, "use_wild", R"({"index": 5, "pos": 26})", "no_such_place"},
        {wild, "use_wild", R"({"index": 5, "pos": 2})", "place_taken"},
        {wild, "use_wild", R"({"index": 5, "pos": 8})", "place_taken"},
        {wild, "use_wild", R"({"index": 4, "pos": 10})", "other_column"},
        {wild, "next_card", "{}", "wild_waits"},
        {R"({"spin": 11})", "next_card", "{}", "spins_left"},
        {"{}", "wheel_spin", "{}", "no_wheel_spin"},
        {"{}", "collect_pass", R"({"type": 2})", "not_reached"},
        {wild, "collect_pass", R"({"type": 1, "index": 8})", "no_such_level"},
        {wild, "collect_pass", R"({"type": 2})", "prizes_wait"},
    };
    for (const auto& [state, move, fields, error] : cases) {
        Gamer gamer(kBingoGame);
        gamer.choose(1);
        // Places 1 to 3 are marked, which is why place 2 is taken below. Place 8 is taken because
        // the spin itself shows an 8.
        layBingoCard(gamer, 3, state);
        // The copy must be deep, since a Value that is merely assigned shares its table and would
        // change along with the state.
        Value before = gamer.state().deepCopy();
        EXPECT_EQ(askBingo(gamer, move, json::parse(fields).value)["error"].text(), error);
        EXPECT_TRUE(gamer.state().sameAs(before)) << error;
    }
}

TEST(Bingo, aWildWithoutAnOpenCellDoesNotHoldUpTheSpin)
{
    Gamer gamer(kBingoGame);
    gamer.choose(1);
    // Three wilds wait, at 3, 4 and 5, but only places 24 and 25 are open.
    layBingoCard(gamer, 23, R"({"spin_res": [70, 70, 102, 101, 102]})");
    askBingo(gamer, "use_wild", {{"index", 3}, {"pos", 24}});
    EXPECT_EQ(BingoCard{gamer.state()}.lines().length(), 8u);
    askBingo(gamer, "use_wild", {{"index", 5}, {"pos", 25}});
    EXPECT_EQ(BingoCard{gamer.state()}.lines().length(), 12u);
    // With the second wild the card is full and the one at index 4 has nowhere to go. The spin
    // must count as done all the same, or the card would wait for that wild forever.
    EXPECT_EQ(gamer.state()["spin"].number(), 1);
}

TEST(Bingo, levelsThatWereReachedAndNotCollectedWaitInTheInbox)
{
    Gamer gamer(kBingoGame);
    gamer.choose(1);
    layBingoCard(gamer, 0, R"({"bingo_count": 7, "cur_level": 2, "token": 0, "act_wild": 0})");
    // Read before the clock moves on, as the prizes are to be compared with the mail after the
    // login.
    Value prizes = gamer.state()["pass_level_reward"];
    // 61 days in seconds. The login that follows finds the game expired and puts the prizes of
    // levels 2 and 3 into the inbox as one.
    Clock::advance(61 * 86400);
    gamer.ask("login", {{"uuid", "phone"}});
    Value mail = gamer.player().of("inbox_expired_prize")["5004802"]["prize"];
    EXPECT_EQ(mail["coins"].number(), prizes[2]["coins"].number() + prizes[3]["coins"].number());
    EXPECT_EQ(mail["chips"], prizes[2]["chips"]);
}

TEST(Bingo, aBoosterDoublesTheLaddersTokensOnce)
{
    Gamer gamer(kBingoGame);
    gamer.state().set("booster", 1);
    // The grant is 20 both times: the first is doubled to 40 and uses the booster up, the second
    // stays at 20.
    for (int paid : {40, 20}) EXPECT_EQ(gamer.ask("test_bingo_tokens")["delta_5004802_token"].number(), paid);
}

} // namespace
