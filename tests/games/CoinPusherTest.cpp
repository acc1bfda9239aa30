#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

constexpr int kCoinPusher = 5005502;

Value collectFallen(Gamer& gamer, const Value& won, const Value& lost = Value::table())
{
    return gamer.ask("coin_dozer_collect", {{"collect_coin_list", won}, {"lost_coin_list", lost}});
}

Value drop(Gamer& gamer)
{
    return gamer.ask("coin_dozer_click", {{"id", gamer.state()["queue"][1][1]}});
}

/// For each dropped coin one leaves the machine, and a little more than half of them are won.
double playPusher(Gamer& gamer, Random& luck)
{
    constexpr double kWon = 0.55;
    Clock::advance(1);
    drop(gamer);
    Value board = gamer.state()["board"];
    Value ids = Value::table(), won = Value::table(), lost = Value::table();
    for (const auto& [id, type] : board.fields()) ids.add(id);
    for (int leaving = ids.length() > 75 ? 2 : 1; leaving > 0; --leaving)
        (luck.chance(kWon) ? won : lost).add(ids[Value(luck.whole(1, static_cast<int64_t>(ids.length())))]);
    return collectFallen(gamer, won, lost)["win"].number();
}

TEST(CoinPusher, roundsTakeTheCoinsThatTheirPrizesAssume)
{
    constexpr int kRounds = 20;
    Gamer gamer(kCoinPusher, 100'000);
    Random luck(3);
    const TokenGame& game = *TokenGame::find(kCoinPusher);
    gamer.state().set("token", 1e6);
    double won = 0; // without the coins of card sets that the packs complete
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(1);
        do {
            won += playPusher(gamer, luck);
            if (PusherCoins::reachedLevels(gamer.state()) >= gamer.state()["cur_level"].integer())
                won += gamer.ask("coin_dozer_collect_pass", {{"type", 2}})["win"].number();
            ASSERT_EQ(gamer.latest["error"].text(), "");
        } while (!gamer.hasEndedRound());
    }
    double planned = kRounds * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    EXPECT_NEAR((1e6 - gamer.state()["token"].number()) / planned, 1, 0.2);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    EXPECT_NEAR(won / worth, 1, 0.2);
}

/// Says that all coins have fallen over the front edge, the best ones first, and uses every helper.
void letAllFall(Gamer& gamer)
{
    Value ids = Value::table();
    for (int type : {STAR_MEGA, COIN_TOWER, STAR_ROSE, GAIN_STAR_MEGA_MULTI, GAIN_COIN_RAIN, GAIN_STAR_MEGA,
                     GAIN_SLOT, STAR})
        for (const auto& [id, kind] : gamer.state()["board"].fields())
            if (kind == type) ids.add(id);
    collectFallen(gamer, ids);
    gamer.ask("coin_dozer_consume_power");
    gamer.ask("coin_dozer_consume_wild", {{"num", 1}});
}

TEST(CoinPusher, coinsThatCannotHaveFallenStayInTheMachineAndFallLater)
{
    Gamer gamer(kCoinPusher);
    gamer.choose(1);
    for (int times = 0; times < 20; ++times) letAllFall(gamer);
    EXPECT_LT(PusherCoins::reachedLevels(gamer.state()), 5) << "without a single drop";
    Value star, present;
    for (const auto& [coin, type] : gamer.state()["board"].fields()) {
        if (type == STAR) star = coin;
        if (type == GAIN_CHIPS) present = coin;
    }
    auto stays = [&gamer](const Value& id) {
        bool isTold = collectFallen(gamer, Value::list({id}))["stay_list"].sameAs(Value::list({id}));
        EXPECT_EQ(isTold, gamer.state()["board"].has(id));
        return isTold;
    };
    EXPECT_TRUE(stays(star));
    gamer.player().of("coin_pusher").set("presents", 0);
    EXPECT_TRUE(stays(present));
    for (int coin = 0; coin < 10; ++coin) drop(gamer);
    EXPECT_FALSE(stays(star));
    gamer.state().set("act_wild_2", 2);
    gamer.ask("coin_dozer_consume_wild", {{"num", 2}});
    EXPECT_FALSE(stays(present)) << "a helper pushes presents too";
}

TEST(CoinPusher, believesALuckyRoundButNotOneAfterTheOther)
{
    Gamer gamer(kCoinPusher);
    auto countStaying = [&gamer] {
        gamer.choose(1);
        Value stars = Value::table();
        for (const auto& [id, type] : gamer.state()["board"].fields())
            if (type == STAR && stars.length() < 45) stars.add(id);
        size_t staying = collectFallen(gamer, stars)["stay_list"].length();
        gamer.state().set("points", 200);
        gamer.ask("coin_dozer_collect_pass", {{"type", 2}});
        return staying;
    };
    EXPECT_EQ(countStaying(), 0u);
    EXPECT_GT(countStaying(), 10u);
}

/// On the real machine, a good player needs 100 to 200 coins for a round, and 160 in the long run.
TEST(CoinPusher, whoLetsAllCoinsFallGainsLittle)
{
    constexpr int kRounds = 8;
    Gamer gamer(kCoinPusher, 100'000);
    gamer.state().set("token", 1e6);
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(1);
        do {
            letAllFall(gamer);
            drop(gamer);
            Clock::advance(0.3);
            gamer.ask("coin_dozer_collect_pass", {{"type", 2}});
        } while (!gamer.hasEndedRound());
    }
    EXPECT_GT((1e6 - gamer.state()["token"].number()) / kRounds, 105);
}

/// What fell while there was no connection is told together, but nobody plays a hundred rounds in a second.
TEST(CoinPusher, timeLimitsThePace)
{
    Gamer gamer(kCoinPusher, 100'000);
    gamer.state().set("token", 1e6);
    gamer.choose(1);
    auto fallen = [&gamer] {
        Value ids = Value::table();
        for (const auto& [id, kind] : gamer.state()["board"].fields()) ids.add(id);
        return static_cast<double>(ids.length() - collectFallen(gamer, ids)["stay_list"].length());
    };
    for (int coin = 0; coin < 1000; ++coin) drop(gamer);
    EXPECT_NEAR(fallen(), 300, 30);
    EXPECT_LT(fallen(), 10);
    Clock::advance(10);
    EXPECT_NEAR(fallen(), 50, 10);
}

TEST(CoinPusher, paysEachCoinOnceAndOnlyThoseInTheMachine)
{
    Gamer gamer(kCoinPusher);
    gamer.choose(1);
    std::string star, rose;
    for (const auto& [id, type] : gamer.state()["board"].fields())
        if (type == STAR || type == STAR_ROSE) (type == STAR ? star : rose) = id.text();
    EXPECT_GT(collectFallen(gamer, Value::list({star}))["win"].number(), 0);
    EXPECT_EQ(collectFallen(gamer, Value::list({star, 999'999, "x"}))["win"].number(), 0);
    EXPECT_EQ(collectFallen(gamer, Value::table(), Value::list({rose}))["win"].number(), 0);
    double saved = 0;
    for (const auto& [name, count] : gamer.state()["bank"].fields()) saved += count.number();
    EXPECT_EQ(saved, 1);
}

TEST(CoinPusher, refusesWhatIsNotAllowed)
{
    const struct {
        const char* command;
        Value fields;
        const char* error;
    } cases[] = {
        {"coin_dozer_click", {{"id", 1}}, "not_the_next_coin"},
        {"coin_dozer_collect_pass", {{"type", 2}}, "not_reached"},
        {"coin_dozer_collect_pass", {{"type", 1}, {"index", 3}}, "no_such_level"},
        {"coin_dozer_consume_power", Value::table(), "no_power"},
        {"coin_dozer_consume_wild", {{"num", -3}}, "no_push"},
        {"coin_dozer_save_board_data", {{"board_data", "{{"}}, "no_board"},
        {"coin_dozer_is_reset", {{"reset", 1}}, "round_is_on"},
    };
    for (const auto& [command, fields, error] : cases) {
        Gamer gamer(kCoinPusher);
        gamer.choose(1);
        Value before = gamer.state().deepCopy();
        EXPECT_EQ(gamer.ask(command, fields)["error"].text(), error);
        EXPECT_TRUE(gamer.state().sameAs(before)) << error;
    }
}

} // namespace
