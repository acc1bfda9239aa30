#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "server/Days.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

constexpr int kSpring = 5006102;

struct Walker : Gamer {
    explicit Walker(int event) : Gamer(event)
    {
        server.calendar.addTrial(event, static_cast<int64_t>(Clock::wall()), 7 * Days::kSeconds);
        player().coins = 1e15;
        player().of("activity_data").set(std::to_string(event), {}); // a road for the bets of level 100
        ask("enter_theme", {{"theme_id", 1}});
    }
    /// Never one that wins free games or a bonus game.
    Value spin(double bets = 1)
    {
        const Value none(std::string_view("\0", 1)), plain = {{"free_game", none}, {"bonus_game", none}};
        server.lay("batch_spin", {{"list", Value::list({plain})}});
        return ask("batch_spin", {{"bet", Levels::defaultBet(player()) * bets}})["list"][1];
    }
    Value collect(const Value& index = {})
    {
        Value fields{{"act_id", id}};
        if (index) fields.set("index", index);
        return ask("collect_spring_festival_prize", fields);
    }
    /// Plays the free games that wait, and returns what they have paid.
    double playGames()
    {
        const FeatureRoad& road = *FeatureRoad::find(id);
        auto feature = road.waitingIn(state()).value();
        int stop = road.road.boards[static_cast<size_t>(feature.type - 1)].stop;
        collect(stop);
        double before = player().coins;
        ask("enter_theme", {{"theme_id", road.theme}});
        for (int spins = 0; state()["collect_flag"][stop] == 0 && spins < 50; ++spins) {
            ask("batch_spin", {{"bet", feature.bet}});
            if (player().of("slot_features")[std::to_string(road.theme)]["free_game"]["free_spins"] == 0)
                ask("collect_coins");
        }
        ask("enter_theme", {{"theme_id", 1}});
        return player().coins - before;
    }
    Value mail() const { return player().of("inbox_expired_prize")[std::to_string(id)]; }
};

struct RoadCase {
    int event;
    const char* reset;
};
class EachRoad : public testing::TestWithParam<RoadCase> {};

/// The whole road, all free games and a new road. Its prizes give back a small part of what was staked.
TEST_P(EachRoad, isWalkedBySpinsAndBeginsAnew)
{
    const auto& [event, reset] = GetParam();
    Walker player(event);
    double staked = 0, won = 0;
    for (int spins = 0; player.state()["level"] != FeatureRoads::kStops; ++spins) {
        ASSERT_LT(spins, 1000);
        player.spin();
        staked += Levels::defaultBet(player.player());
        EXPECT_TRUE(player.ask(reset).has("error"));
    }
    for (int boards = 0; FeatureRoad::find(event)->waitingIn(player.state()); ++boards) {
        ASSERT_LT(boards, 6);
        won += player.playGames();
    }
    won += player.collect()["win"].number();
    EXPECT_EQ(player.state()["collect_flag"].placeOf(0), 0);
    EXPECT_FALSE(player.ask(reset).has("error"));
    EXPECT_EQ(player.state()["level"], 1);
    EXPECT_GT(won, staked * 0.03);
    EXPECT_LT(won, staked * 0.12);
}

TEST(FeatureRoad, paysEachStopOnceAndNoneAhead)
{
    Walker player(kSpring);
    EXPECT_GT(player.collect(1)["win"].number(), 0);
    for (const Value& index : {Value(1), Value(2), Value(3), Value(0), Value(27), Value()})
        EXPECT_TRUE(player.collect(index).has("error")) << index.toText();
    while (player.state()["level"].number() < 4) player.spin();
    EXPECT_FALSE(player.collect().has("error"));
    EXPECT_TRUE(player.state()["collect_flag"].sameAs(
        Value::list({1, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})));
}

/// At level 200 bets are twice as high as at level 100.
TEST(FeatureRoad, pricesTheStopsAheadByThePlayersBetsOfToday)
{
    Walker player(kSpring);
    player.spin();
    Value before = player.state().deepCopy();
    Levels::startAt(player.player(), 200);
    player.spin();
    Value after = player.state();
    EXPECT_TRUE(after["prize_list"][1].sameAs(before["prize_list"][1])); // reached, and not collected
    EXPECT_EQ(after["prize_list"][2]["coins"].number(), 2 * before["prize_list"][2]["coins"].number());
    std::string lastBoard = std::to_string(FeatureRoad::find(kSpring)->road.boards.back().stop);
    EXPECT_EQ(after["ab_dict"][lastBoard].number(), 2 * before["ab_dict"][lastBoard].number());
}

TEST(FeatureRoad, thatWasLaidForLargerBetsThanThePlayerHasGoesByHis)
{
    Walker player(kSpring);
    player.spin();
    player.state().set("usual_bet", 2e8);
    for (int spin = 0; spin < 6; ++spin) player.spin();
    EXPECT_EQ(player.state()["level"], 2);
}

TEST(FeatureRoad, leavesPrizesAndEachBoardInTheInbox)
{
    Walker player(kSpring);
    while (player.state()["level"].number() < 9) player.spin();
    Clock::advance(8 * Days::kSeconds);
    player.ask("login", {{"uuid", "phone"}});
    EXPECT_GT(player.mail()["1"]["coins"].number(), 0);
    for (const char* stop : {"2", "5", "9"})
        EXPECT_GT(player.mail()[stop][FeatureRoads::kFreeGames]["bet"].number(), 0) << stop;
    EXPECT_EQ(player.mail()["features"].length(), 3);

    Walker newcomer(kSpring);
    newcomer.player().level = 99;
    Clock::advance(8 * Days::kSeconds);
    newcomer.ask("login", {{"uuid", "phone"}});
    EXPECT_TRUE(newcomer.mail().empty()) << "the event is locked to him";
}

INSTANTIATE_TEST_SUITE_P(All, EachRoad,
                         testing::Values(RoadCase{kSpring, "spring_festival_reset"},
                                         RoadCase{5007602, "liberty_lass_reset"}));

} // namespace
