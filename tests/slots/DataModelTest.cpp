/*
 * Feeds server replies to the data model of a theme and checks what it makes of them: bets on
 * offer, coins charged, free spins, wins, resumed features and stored bonus data. The fixture
 * loads a theme; enter() then hands over the reply to entering, and spin() plays one round from
 * start through request to result. Most tests work on the model alone, and one opens the theme for
 * its control. The user's coins, level and spinning flag live outside the model, so tests set or
 * read them there.
 */
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/VIP.h"
#include "tests/slots/SmallTheme.h"

namespace {

struct DataModelTest : SmallTheme {
    DataModelTest() { data().loadNewTheme(11002, false, "small"); }

    void enter(std::string_view reply) { data().onEnterTheme(json(reply)); }
    void enterWithBets(double coins, const char* low, const char* high = "[]")
    {
        // to_string writes the coins with six decimals, as in 10000.000000, which is still a valid
        // number in JSON.
        enter(std::string(R"({"coins":)") + std::to_string(coins) + R"(,"bet_per_line":)" + low +
              R"(,"high_bet_per_line":)" + high + "}");
    }
    void spin(std::string_view result)
    {
        // The order matters: the start resets the last round, building the request takes off a
        // free spin, and the result is added to what these two left.
        data().onSpinStart();
        data().packageBatchSpinData();
        data().onRecvBatchSpinData(json(result));
    }
    using List = SlotBets::List;
};

TEST_F(DataModelTest, experiencedPlayersDontSeeTheSmallestBet)
{
    struct Case {
        int theme, level;
        double coins;
        List bets;
    };
    // The first case hides the bet of 5000. Each of the others changes one condition, coins, level
    // or theme, and the bet is offered again.
    for (const Case& c :
         {Case{11002, 30, 10000, {10000, 50000}}, Case{11002, 30, 9000, {5000, 10000, 50000}},
          Case{11002, 29, 10000, {5000, 10000, 50000}}, Case{12002, 30, 10000, {5000, 10000, 50000}}}) {
        data().loadNewTheme(c.theme, false, "small");
        user().setLevel(c.level);
        enterWithBets(c.coins, "[5000,10000,50000]");
        data().refreshNowBetList();
        EXPECT_EQ(data().getNowBetList(), c.bets) << c.theme << " " << c.level << " " << c.coins;
    }
}

TEST_F(DataModelTest, theSmallestBetComesBackForAPoorPlayer)
{
    user().setLevel(30);
    // At level 30 with 20000 coins the bet of 5000 is hidden, and there is no need to bring it
    // back. With 8000 coins the next bet, 10000, is out of reach, so it returns.
    enterWithBets(20000, "[5000,10000,50000]");
    EXPECT_FALSE(data().retrieveMinBet());
    user().setCoins(8000);
    EXPECT_TRUE(data().retrieveMinBet());
    EXPECT_EQ(data().getNowBetList(), (List{5000, 10000, 50000}));
}

TEST_F(DataModelTest, offersTheBetsOfItsRoom)
{
    enterWithBets(1000, "[100,200,500]", "[200,1000]");
    EXPECT_EQ(data().getNowBetList(), (List{100, 200, 500}));
    data().onChangeLounge(true);
    EXPECT_EQ(data().getNowBetList(), (List{200, 1000}));
    EXPECT_FALSE(data().isCurBetOverThreshold());

    // With the high limit enabled and the theme loaded for it, both lists are merged: 200 stands
    // in both but is offered once.
    Ports::VIP::isHighLimitEnabled.provide(data(), [] { return true; });
    data().loadNewTheme(11002, true, "small");
    enterWithBets(1000, "[100,200,500]", "[200,1000]");
    EXPECT_EQ(data().getNowBetList(), (List{100, 200, 500, 1000}));
    // The high bets begin at 200, so 500 is over the threshold and 100 is not.
    data().syncBetState(500, {});
    EXPECT_TRUE(data().isCurBetOverThreshold());
    data().syncBetState(100, {});
    EXPECT_FALSE(data().isCurBetOverThreshold());
    data().updateBetList(json(R"({"high_bet_per_line":[]})"));
    EXPECT_TRUE(data().isCurBetOverThreshold()) << "without high bets every bet is one";
}

TEST_F(DataModelTest, chargesTheBetTimesTheRateThatAnEventAsks)
{
    enter("{}");
    EXPECT_EQ(data().getCurBet(), 100000) << "until the server says another";
    EventCenter::registerEvent(EVENTNAMES::THEME::IS_ANY_EXTRA_COIN_RATE, "event",
                               [](const Value& answer) { answer(1.1); });
    // The charge is 100000 times 1.1, so 110000. With 105000 coins the spin is refused and nothing
    // is taken; 200000 leave 90000.
    user().setCoins(105000);
    EXPECT_FALSE(data().checkCoinsCanSpin());
    EXPECT_EQ(user().getCoins(), 105000);
    user().setCoins(200000);
    EXPECT_TRUE(data().checkCoinsCanSpin());
    EXPECT_DOUBLE_EQ(user().getCoins(), 90000);
    EXPECT_TRUE(data().checkCoinsCanSpin(true)) << "a granted spin costs nothing";
    // Free spins are not charged either, so the balance stays at 90000.
    data().setFreeGameState(true);
    EXPECT_TRUE(data().checkCoinsCanSpin());
    EXPECT_DOUBLE_EQ(user().getCoins(), 90000);
    EXPECT_DOUBLE_EQ(data().getAnyExtraCoinRate(), 1.1);
}

TEST_F(DataModelTest, countsFreeSpinsAndTheirWins)
{
    enter("{}");
    // The two 9s are the scatters of this board. It brings three free spins and a win of 500,
    // which the free games add to.
    spin(R"({"item_list":[[9,1],[1,9]],"base_win":500,"free_game":{"free_spins":3,"gm_flag":1}})");
    data().setFreeGameState(true);
    EXPECT_EQ(data().getFeatureItemPosList(SYMBOL_TYPE::SCATTER).size(), 2u);

    data().onSpinStart();
    // The request already counts the spin that it asks for: 3 becomes 2.
    EXPECT_EQ(data().packageBatchSpinData()["free_spins"].number(), 2);
    // Five more are won: 2 + 5 leaves 7, and the total grows from 3 to 8. The win is 500 + 100.
    data().onRecvBatchSpinData(json(R"({"item_list":[[1,8]],"base_win":100,"free_game":{"free_spins":5}})"));
    EXPECT_EQ(data().getFreeSpinLeftTimes(), 7);
    EXPECT_EQ(data().getFreeSpinTotal(), 8);
    EXPECT_EQ(data().getTotalWin(), 600);
    EXPECT_EQ(data().getGMFlag("free"), 1) << "kept until the free games end";
    EXPECT_EQ(data().getFeatureItemPosList(SYMBOL_TYPE::SCATTER).size(), 0u);

    data().setFreeGameState(false);
    EXPECT_EQ(data().getFeatureItemPosList(SYMBOL_TYPE::SCATTER).size(), 2u)
        << "the board that brought them is back";
    EXPECT_EQ(data().getGMFlag("free"), 0);
    // Outside the free games a new spin starts its win from 0.
    data().onSpinStart();
    EXPECT_EQ(data().getTotalWin(), 0);
}

TEST_F(DataModelTest, goesOnWhereThePlayerLeft)
{
    // Both features are open at once, so their wins add up: 5000 + 300 is 5300. The board is taken
    // from the bonus game, whose single 8 is the bonus symbol.
    enter(R"({"free_game":{"free_spins":4,"free_spin_total":10,"total_win":5000,"item_list":[[9]]},
              "bonus_game":{"bonus_id":7,"base_win":300,"item_list":[[8]],
                            "broadcast_jp":[{"jp_win":1},{"jp_win":2}]}})");
    EXPECT_EQ(data().getFreeSpinLeftTimes(), 4);
    EXPECT_EQ(data().getFreeSpinTotal(), 10);
    EXPECT_EQ(data().getTotalWin(), 5300);
    EXPECT_EQ(data().getCurrentWin(), 5300);
    // The reply has no index; each jackpot gets its place in the list, counted from 1.
    EXPECT_EQ(data().getBroadcastJp()[2]["jp_index"].number(), 2);
    ASSERT_EQ(data().getFeatureItemPosList(SYMBOL_TYPE::BONUS).size(), 1u);
    EXPECT_TRUE(data().hasReconnectFeature());
    // The next spin ends the state of coming back, but the win stays because the free games go on.
    data().onSpinStart();
    EXPECT_FALSE(data().hasReconnectFeature());
    EXPECT_EQ(data().getTotalWin(), 5300);
}

TEST_F(DataModelTest, keepsAutoSpinLockedBetweenSpins)
{
    data().onSpinStart();
    data().setAutoSpin(true);
    // The spin itself is over, but with auto spin on the state stays locked, so nothing slips in
    // before the next one. Finishing with auto spin off releases it.
    data().onMainFinish();
    EXPECT_TRUE(data().isSpinOrFeatureState());
    EXPECT_FALSE(data().isSpinProcessing());
    data().setAutoSpin(false);
    data().onMainFinish();
    EXPECT_FALSE(data().isSpinOrFeatureState());
}

TEST_F(DataModelTest, isWatchedWhileTheReelsRollByThemselves)
{
    Clock::advance(1000);
    const BaseSlotControl& control = open();
    // Building a request notes the time. A spin the player starts by hand is not watched; with
    // auto spin on it is, until too long has passed since the last request.
    data().packageBatchSpinData();
    EXPECT_FALSE(control.isWatched());
    data().setAutoSpin(true);
    EXPECT_TRUE(control.isWatched());
    Clock::advance(600);
    EXPECT_FALSE(control.isWatched()) << "something waits for the player";
    data().setAutoSpin(false);
    data().setFreeGameState(true);
    // A new request renews the time, and free spins count as rolling by themselves even without
    // auto spin.
    data().packageBatchSpinData();
    EXPECT_TRUE(control.isWatched());
}

TEST_F(DataModelTest, leavingEndsARunningSpin)
{
    data().onSpinStart();
    data().onExit();
    // The flag belongs to the user and outlives the visit, so leaving has to clear it.
    EXPECT_FALSE(user().is_Spining);
}

TEST_F(DataModelTest, findsTheBoosterFlagOfAReply)
{
    struct Case {
        const char *feature, *reply;
        int flag;
    };
    // A named feature looks in its own part first and then at the top level, never in another
    // feature's part. With no name the top level comes first, then the free game, then the bonus
    // game. A free game without a flag gives 0 and ends the search, as the last case shows.
    for (const Case& c : {Case{"free", R"({"first_free_game":{"gm_flag":1}})", 1},
                          Case{"free", R"({"gm_flag":1,"free_game":{"gm_flag":0}})", 0},
                          Case{"free", R"({"bonus_game":{"gm_flag":1}})", 0},
                          Case{"bonus", R"({"gm_flag":1,"bonus_game":{"bonus_id":7}})", 1},
                          Case{"", R"({"gm_flag":0,"free_game":{"gm_flag":1}})", 0},
                          Case{"", R"({"bonus_game":{"gm_flag":1}})", 1},
                          Case{"", R"({"free_game":{"free_spins":5},"bonus_game":{"gm_flag":1}})", 0}})
        EXPECT_EQ(data().getGMFlag(c.feature, json(c.reply)), c.flag) << c.feature << " " << c.reply;
}

TEST_F(DataModelTest, namesEachWinningPlaceOnce)
{
    // The place [1,2] belongs to two ways but is listed once. With win_ways in the reply, its
    // win_lines are left out.
    spin(R"({"win_ways":[{"win_pos":[[1,2],[2,2]]},{"win_pos":[[1,2]]}],"win_lines":[{"line":1}]})");
    EXPECT_EQ(data().getWinPosList(), (std::vector<BoardCell>{{1, 2}, {2, 2}}));
    EXPECT_TRUE(data().getWinLines().empty());
    // Here the places come ready in the reply and are taken as they are.
    spin(R"({"win_lines":[{"line":3},{"line":1}],"win_pos_list":[[1,1]]})");
    EXPECT_EQ(data().getWinLines()[1]["line"].number(), 3);
    EXPECT_EQ(data().getWinPosList(), (std::vector<BoardCell>{{1, 1}}));
}

TEST_F(DataModelTest, bonusStorageBelongsToOneBonusGame)
{
    spin(R"({"bonus_game":{"bonus_id":7}})");
    data().prepareBonusStorage();
    EXPECT_TRUE(data().getBonusGameState());
    data().updateBonusStorageByKey("picked", false);
    // The 7 is what to return when the key is missing. A stored false must come back as false and
    // not be taken for missing.
    EXPECT_EQ(data().getBonusStorageByKey("picked", 7), Value(false));
    EXPECT_EQ(data().getBonusStorageByKey("other", 7), Value(7));

    data().loadNewTheme(11002, false, "small");
    // The id decides whether stored data is still good: 7 is the same bonus game and finds it
    // again, even after loading the theme anew, while 8 is another one and starts empty.
    data().prepareBonusStorage({{"bonus_id", 7}});
    EXPECT_EQ(data().getBonusStorageByKey("picked", 7), Value(false)) << "kept on the device";
    data().prepareBonusStorage({{"bonus_id", 8}});
    EXPECT_EQ(data().getBonusStorageByKey("picked", 7), Value(7));

    // Collecting the bonus ends its game, and the storage goes with it.
    data().onRecvCollectCoinsData({{"type", 1}});
    EXPECT_FALSE(data().getBonusStorageData());
}

TEST_F(DataModelTest, serverDataForABetIsFoundByItsRoundedText)
{
    // The bet of 1234.6 is looked up under "1235"; text with the decimals would find nothing.
    enter(R"({"default_bet":1234.6,"all_disk_data":{"1235":{"count":3}}})");
    EXPECT_EQ(data().getCurBetDiskData()["count"].number(), 3);
}

} // namespace
