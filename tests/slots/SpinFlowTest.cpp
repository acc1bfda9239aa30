/*
 * Plays whole spins against the game's own server and compares what the player is shown with what
 * the server has booked. The fixture answers the enterTheme service itself: it takes the play
 * scene out of the call, puts a test header and footer into it and hands both to the theme, so
 * that the tests can read button, win and free spins from them. A test lays a reply with answer(),
 * taps, lets the clock run in steps and calls rest() before it compares the final balances.
 */
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "tests/player/LoginFixture.h"
#include "tests/slots/Chrome.h"

namespace {

/// A visit to the test theme on the game's own server.
struct SpinFlowTest : LoginFixture {
    SpinFlowTest()
    {
        Files::setSearchPaths({"build/art/res", "res"});
        Random::seed(3);
        connect();
        // Has to be provided before enter() below, since this call is what fills scene, header and
        // footer.
        Services::provideValue("HeaderFooterControl.enterTheme", user(), [this](const Value& data) {
            scene = data["scene"].object<PlayScene>();
            header = scene->getLayerNode("header")->add(std::make_shared<TestHeader>());
            footer = scene->getLayerNode("footer")->add(std::make_shared<TestFooter>());
            scene->theme->setHeader(*header);
            scene->theme->setFooter(*footer);
            return Value();
        });
        enter();
    }
    void enter()
    {
        ThemeEntrance::getInstance().enterTheme(1);
        step(4);
    }
    static User& user() { return User::getInstance(); }
    static SlotDataManager& data() { return SlotDataManager::getInstance(); }
    BaseSlotControl& theme() { return *scene->theme; }
    void tapSpin()
    {
        theme().touchSpinBtnBegan();
        theme().touchSpinBtnEnded();
    }
    /// Until nothing is under way.
    void rest(double most = 60)
    {
        // The time limit keeps a spin that never ends from looping forever; the check after the
        // loop then fails instead.
        for (double end = Clock::now() + most; data().isSpinOrFeatureState() && Clock::now() < end;)
            step(0.1);
        EXPECT_FALSE(data().isSpinOrFeatureState());
    }
    /// The balance as the server has it.
    double serverCoins() { return server.players().get(user().getUserID())->coins; }
    /// The player's, with the rewards for new levels that he was not shown yet.
    double coins()
    {
        double all = user().getCoins();
        for (const auto& bonus : user().levelUpQueue()) all += bonus.coins;
        return all;
    }
    /// The server's next result has these fields.
    void answer(const Value& result) { server.lay("batch_spin", {{"list", Value::list({result})}}); }

    Handle<PlayScene> scene;
    Handle<TestHeader> header;
    Handle<TestFooter> footer;
};

TEST_F(SpinFlowTest, aPaidSpinReachesTheCoins)
{
    ASSERT_TRUE(scene);
    EXPECT_FALSE(footer->isSpinDisabled);
    double before = user().getCoins(), bet = footer->bet;
    answer({{"base_win", 3 * bet}});
    tapSpin();
    // The bet is gone at the tap, before the clock has moved. With a bet of 100 the later win of
    // 300 leaves before + 200.
    EXPECT_EQ(user().getCoins(), before - bet);
    step(0.7);
    EXPECT_EQ(footer->button, "stop");
    rest();
    EXPECT_EQ(footer->win, 3 * bet);
    EXPECT_EQ(user().getCoins(), before + 2 * bet);
    EXPECT_EQ(coins(), serverCoins());
    EXPECT_EQ(footer->button, "spin");
}

TEST_F(SpinFlowTest, autoSpinGoesOnAndBalancesAgree)
{
    theme().enableAuto(true);
    int before = user().getSpinCount();
    // At most 4000 steps of 0.1 s, so the 50 spins have 400 s.
    for (int i = 0; i < 4000 && user().getSpinCount() < before + 50; ++i) step(0.1);
    EXPECT_GE(user().getSpinCount(), before + 50);
    theme().enableAuto(false);
    rest();
    EXPECT_EQ(coins(), serverCoins());
}

TEST_F(SpinFlowTest, freeGamesArePaidOnceAtTheirEnd)
{
    answer(json::parse(R"({"free_game":{"free_spins":3},"base_win":20000})").value);
    double before = coins();
    tapSpin();
    for (int i = 0; i < 300 && !footer->isFree; ++i) step(0.1);
    EXPECT_EQ(footer->freeSpins, std::pair(3, 3));
    // While the free games run, only the bet has been booked; the 20000 is still held back.
    EXPECT_EQ(coins(), before - footer->bet);
    rest(200);
    EXPECT_FALSE(footer->isFree);
    // Only the first reply is laid, so the free spins may add wins of their own to the 20000.
    EXPECT_GE(coins(), before - footer->bet + 20000);
    EXPECT_EQ(coins(), serverCoins());
}

} // namespace
