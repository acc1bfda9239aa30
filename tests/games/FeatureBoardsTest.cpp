#include "platform/sdk/Receipt.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/slots/FeatureGames.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

/// Books the free games that wait in the theme, as if they had been played.
const Command featurePlayed("test_play_feature", [](Call& call) {
    Value reply = Value::table();
    FeatureTrip::finish(call, call.fields["theme"].integer(), Value::table(), reply);
    return reply;
});

TEST(FeatureBoards, eachLevelWinsFreeGamesAndTakesTheMovesThatItsPrizeAssumes)
{
    constexpr int kRounds = 12;
    const struct {
        int id, theme;
        const char* command;
        Value fields;
    } boards[] = {{50058, 30007, "joyful_harvest_water_crops", {{"multi", 1}}},
                  {5006202, 30008, "lucky_clover_spin", Value::table()}};
    for (const auto& [id, theme, command, fields] : boards) {
        SCOPED_TRACE(command);
        Gamer gamer(id, 100'000);
        const TokenGame& game = *TokenGame::find(id);
        const auto& moves = game.rules.moves;
        gamer.state().set(game.currency, 1e6);
        for (int level = 0; level < kRounds * std::ssize(moves); ++level) {
            do {
                Clock::advance(4);
                if (gamer.state()["chance"]["4"].number() > 0) gamer.ask("lucky_clover_start_booster");
                ASSERT_EQ(gamer.ask(command, fields)["error"].text(), "");
            } while (!gamer.hasPassedLevel);
            ASSERT_GT(gamer.state()["feature_state"].number(), 0);
            EXPECT_EQ(gamer.ask(command, fields)["error"].text(), "feature_waits");
            gamer.ask("test_play_feature", {{"theme", theme}});
        }
        double spent = 1e6 - gamer.state()[game.currency].number();
        EXPECT_NEAR(spent / kRounds, std::accumulate(moves.begin(), moves.end(), 0.0), 4);
    }
}

TEST(FeatureBoards, aFullPotIsJoinedByThoseThatAreHalfFullAndTheyAreThenEmpty)
{
    const struct {
        int pots[3], types[3];
        double games, rows, hammers;
    } cases[] = {{{20, 0, 0}, {1, 0, 0}, 14, 3, 0}, {{0, 10, 20}, {0, 1, 1}, 8, 5, 8}};
    for (const auto& [pots, types, games, rows, hammers] : cases) {
        Gamer gamer(5006202);
        Value state = gamer.state();
        for (int pot = 1; pot <= 3; ++pot) state["pots"].set(pot, pots[pot - 1]);
        gamer.ask("lucky_clover_spin");
        for (int pot = 1; pot <= 3; ++pot) EXPECT_EQ(state["fg_type"][pot].number(), types[pot - 1]);
        EXPECT_EQ(state["fg_num"].number(), games);
        EXPECT_EQ(state["row"].number(), rows);
        EXPECT_EQ(state["hammer"].number(), hammers);
        gamer.ask("test_play_feature", {{"theme", 30008}});
        for (int pot = 1; pot <= 3; ++pot) EXPECT_TRUE(types[pot - 1] == 0 || state["pots"][pot] == 0);
    }
}

/// The free games keep it in the inbox, so its price is not paid back in coins.
TEST(FeatureBoards, aHigherBetOutlivesItsEvent)
{
    Gamer gamer(5006202);
    Value state = gamer.state();
    state["pots"].set(1, 20);
    gamer.ask("lucky_clover_spin");
    double bet = state["bet"].number(), coins = gamer.player().coins;
    Receipt paid{"GooglePlay", "com.vexalumo.slots.499", "order-1", gamer.player().id,
                 state["buy_bet"]["item_id"].integer()};
    gamer.ask("new_pay", {{"data", paid.write()}});
    Clock::advance(100);
    ASSERT_EQ(gamer.ask("collect_store", {{"order_id", "order-1"}})["error"].text(), "");
    EXPECT_EQ(gamer.player().coins, coins);
    Value feature = gamer.player().of("inbox_expired_prize").at("5006202.features.1");
    EXPECT_GT(feature["bet"].number(), bet);
    EXPECT_GE(feature["bet"].number() * feature["fg_num"].number() * FeatureGames::kLeastReturn,
              packCash(4.99) * Levels::oneDollarCoins(gamer.player()));
}

/// As the client counts them, for the red point of the board's icon.
TEST(FeatureBoards, aPaidBoxOfTheAlbumIsNoLongerDue)
{
    Gamer gamer(5006202);
    Value state = gamer.state();
    int boxes = 0;
    for (int spin = 0; spin < 300; ++spin) {
        state.set("clover", 1);
        for (int pot = 1; pot <= 3; ++pot) state["pots"].set(pot, 0);
        gamer.ask("lucky_clover_spin");
        for (const Value& find : gamer.latest["finds"].list()) boxes += find.has("box");
        int found = 0, shown = 0;
        for (const Value& card : state["catalog"].list()) {
            found += card.number() > 0;
            shown += card == 2;
        }
        for (int cards : {2, 4, 8}) EXPECT_FALSE(found >= cards && shown < cards) << found << " cards";
    }
    EXPECT_GT(boxes, 6);
}

/// The watering has six drops, all for the last crop that is not ripe.
TEST(FeatureBoards, aFilledOrderIsPlayedWithAllItsFreeGamesAndOutlastsTheNewField)
{
    Gamer gamer(50058);
    Value state = gamer.state();
    for (int crop = 1; crop <= 12; ++crop) state["crops"].set(crop, Value::list({crop == 1 ? 6 : 7, 0}));
    state["fg_num"].set(1, Value::list({22, 4}));
    state.set("cur_level", 4);
    state.set("water", 5);
    EXPECT_EQ(gamer.ask("joyful_harvest_water_crops", {{"multi", 4}})["error"].text(), "not_offered");
    gamer.ask("joyful_harvest_water_crops", {{"multi", 3}});
    ASSERT_TRUE(gamer.hasEndedRound());
    EXPECT_EQ(gamer.latest["drops"].length(), 3) << "the order was full by then";
    EXPECT_EQ(state["water"].number(), 2);
    EXPECT_EQ(state["free_games"].number(), 23);
    EXPECT_EQ(state["hammer"].number(), 15);
    EXPECT_EQ(state["crops"][1][1].number(), 0);
    EXPECT_EQ(state["fg_num"][1][1].number(), 5);
    gamer.ask("joyful_harvest_collect_feature");
    EXPECT_EQ(gamer.player().of("slot_features")["30007"]["free_game"]["free_spins"].number(), 23);
}

} // namespace
