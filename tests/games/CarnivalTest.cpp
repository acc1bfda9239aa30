/*
 * Plays the carnival's dice levels, with the free games that end each of them, and compares the
 * dice used and coins won with the game's own figures. The test rolls until a feature waits, and
 * playFeature then goes through it: collect the feature, enter its theme, spin, collect the coins
 * and leave.
 */
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

constexpr int kCarnivalId = 5004902;

/// Plays the free games that wait, and returns what they have paid in bets.
double playFeature(Gamer& gamer)
{
    // Read before anything is played, as the result is the growth of the coins from here on.
    double bet = gamer.state()["bet"].number(), games = gamer.state()["fg_num"].number(),
           before = gamer.player().coins;
    EXPECT_EQ(gamer.ask("circus_journey_spin")["error"].text(), "feature_waits");
    EXPECT_EQ(gamer.ask("enter_theme", {{"theme_id", 30006}})["error"].text(), "no_feature")
        << "the way there is the event's command";
    gamer.ask("circus_journey_collect_feature");
    EXPECT_EQ(gamer.ask("enter_theme", {{"theme_id", 30006}})["free_game"]["free_spins"].number(), games);
    for (int i = 0; i < games; ++i) gamer.ask("batch_spin", {{"bet", 1}, {"request_id", i}});
    // The games are used up, so one spin more must be refused.
    EXPECT_TRUE(
        gamer.ask("batch_spin", {{"bet", bet}, {"request_id", "more"}})["list"][1]["cs_error"].exists());
    EXPECT_EQ(gamer.player().coins, before) << "not before it is collected";
    gamer.ask("collect_coins", {{"type", 0}});
    EXPECT_FALSE(FeatureTrip::waits(gamer.state()));
    gamer.ask("out_of_theme");
    return (gamer.player().coins - before) / bet;
}

TEST(Carnival, levelsTakeTheRollsThatTheirPrizesAssumeAndEachEndsInFreeGames)
{
    constexpr int kRounds = 25, kDice = 1'000'000;
    Gamer gamer(kCarnivalId);
    gamer.state().set("cube", kDice);
    double won = 0, bets = 0;
    // Rolls are not counted here, only features. Four features make a round, so the loop ends
    // after 100.
    for (int features = 0; features < 4 * kRounds;) {
        ASSERT_EQ(gamer.ask("circus_journey_spin")["error"].text(), "");
        // Taken at once, because playFeature sends further requests that replace the latest reply.
        // What the free games pay is counted apart, in bets.
        won += gamer.latest["win"].number();
        if (!FeatureTrip::waits(gamer.state())) continue;
        bets += playFeature(gamer);
        ++features;
    }
    const TokenGame& game = *TokenGame::find(kCarnivalId);
    double planned = kRounds * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    EXPECT_NEAR((kDice - gamer.state()["cube"].number()) / planned, 1, 0.1);
    EXPECT_NEAR(won / worth, 1, 0.3);
    // The average of 100 features has to lie between 15 and 35 bets.
    EXPECT_NEAR(bets / (4 * kRounds), 25, 10) << "bets that a feature pays";
}

} // namespace
