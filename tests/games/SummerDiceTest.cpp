/*
 * Plays the dice event against the server rules and measures its economy in dice, the unit into
 * which worthOf() makes coins comparable. The tests write the player's state directly, send
 * commands, and compare the coins won or mailed with the number of dice they should be worth. The
 * state value they hold is shared with the player, so it shows what each command changed.
 */
#include "rules/SummerMiniGame/SummerRing.h"
#include "tests/games/Gamer.h"

#include <cmath>
#include <gtest/gtest.h>

#include <cmath>

namespace {

constexpr int kSummer = 5004202;

/// The coins of so many dice.
double worthOf(const Gamer& gamer, double dice)
{
    return dice * TokenGame::find(kSummer)->tokenWorth() * Levels::oneDollarCoins(gamer.player());
}

TEST(SummerDice, lapsTakeTheDiceThatTheirPrizesAssumeAndEndWithAFeature)
{
    constexpr int kLaps = 120, kDicePerLap = 7;
    Gamer gamer(kSummer);
    Value state = gamer.state();
    state.set("dice", 1e6);
    double won = 0;
    // One command for each pass; a lap is counted only when the level is passed. The later
    // conditions override the earlier ones, so a due box goes before a booster, a booster before a
    // wheel spin, and all of them before the next roll.
    for (int lap = 0; lap < kLaps;) {
        const char* command = "riches_roller_roll";
        if (state["wheel"].number() > 0) command = "riches_roller_spin";
        if (state["chance"]["4"].number() > 0) command = "riches_roller_start_booster";
        if (SummerRing::Collection(state["catalog"]).isDue(8)) command = "riches_roller_collect_catalog";
        ASSERT_EQ(gamer.ask(command)["error"].text(), "") << command;
        won += gamer.latest["win"].number();
        if (!gamer.hasPassedLevel) continue;
        ++lap;
        // A passed lap blocks rolling until its feature has been played, which the test only
        // pretends below; without that the next pass would fail on this same error.
        EXPECT_EQ(gamer.ask("riches_roller_roll")["error"].text(), "feature_waits");
        EXPECT_GE(state["fg_num"].number(), 5);
        state.set("feature_state", 0); // as if it had been played
    }
    // Averages over 120 laps, hence the margins: about 840 dice in all, and prizes worth about 1.1
    // times the dice spent.
    EXPECT_NEAR((1e6 - state["dice"].number()) / kLaps, kDicePerLap, 0.7);
    EXPECT_NEAR(won / worthOf(gamer, kLaps * kDicePerLap), 1.1, 0.15);
}

TEST(SummerDice, aBoxPaysOnceAndTheLastOneEmptiesTheAlbum)
{
    Gamer gamer(kSummer);
    // Adds the first pieces of the catalog, collects, and returns the gain in whole dice.
    auto collect = [&](int found) {
        for (int i = 0; i < found; ++i) gamer.state()["catalog"].set(SummerRing::kCatalog[i], 1);
        double before = gamer.player().coins;
        gamer.ask("riches_roller_collect_catalog");
        return std::round((gamer.player().coins - before) / worthOf(gamer, 1));
    };
    EXPECT_EQ(collect(3), 1);
    // Nothing was added since the box for three pieces was paid, so collecting again brings
    // nothing.
    EXPECT_EQ(collect(0), 0);
    gamer.state()["catalog"].removeAll();
    EXPECT_EQ(collect(8), 7);
    EXPECT_TRUE(gamer.state()["catalog"].empty());
}

TEST(SummerDice, boxesAndSpinsThatTheRunLeavesBecomeCoinsInTheInbox)
{
    constexpr double kDay = 86'400;
    Gamer gamer(kSummer);
    gamer.ask("riches_roller_roll");
    Value state = gamer.state();
    state.set("dice", 0);
    state.set("wheel", 2);
    state.set("catalog", {{"shell", 1}, {"fish", 1}});
    // 4 dice in all: 1 for the pieces, and 1.5 for each of the 2 wheel spins. The dice were set to
    // 0 so that none of them adds to the sum.
    double expected = worthOf(gamer, 1 + 2 * 3 / 2.0);
    Clock::advance(61 * kDay);
    // The login comes after the clock has moved past the run, and it is what turns the leftovers
    // into mail.
    gamer.ask("login", {{"uuid", "phone"}});
    Value mail = gamer.player().of("inbox_expired_prize")[std::to_string(kSummer)];
    EXPECT_NEAR(mail["prize"]["coins"].number(), expected, 2);
}

} // namespace
