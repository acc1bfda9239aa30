/*
 * Walks through entering, playing and leaving a theme, with a test server that can be told what to
 * answer, stay silent or lose the line. A test enters by id, steps the time so that the reply can
 * arrive, and then looks at the game data and at the theme in the current scene. Requests for the
 * lobby are only counted, which tells a theme that opened from one that gave up. Replies must
 * reach the right theme, once, even across a reconnect.
 */
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "server/slots/SlotRules.h"
#include "src/Common/CurrentScene.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/VIP.h"
#include "tests/slots/SmallTheme.h"

namespace {

constexpr int kTheme = 77, kBroken = 78, kOther = 76;
SlotTheme smallTheme()
{
    // VisitTest.cpp registers a view under this name, so both files have to be built into the same
    // program.
    return {.mainView = "tests/slots/View", .folder = "small"};
}
const SlotRules::TestTheme smallRules(kTheme), otherRules(kOther), brokenRules(kBroken);
const auto small = slotTheme<BaseSlotControl>(kTheme, smallTheme);
const auto other = slotTheme<BaseSlotControl>(kOther, smallTheme);
// It names a folder without files, so its id is known but opening it fails.
const auto broken = slotTheme<BaseSlotControl>(kBroken, [] { return SlotTheme{.folder = "nowhere"}; });

struct ThemeEntranceTest : SmallTheme {
    ThemeEntranceTest()
    {
        connect();
        Ports::Lobby::sendEnterLobby.provide(*owner, [this](const Value&) { ++ways; });
    }

    static bool enter(int themeid) { return ThemeEntrance::getInstance().enterTheme(themeid); }
    // The cast is to a reference: it throws if the current scene is not a play scene, for instance
    // before the theme has opened.
    static BaseSlotControl& theme() { return *dynamic_cast<PlayScene&>(*Stage::shared().scene()).theme; }
    static bool isEntered() { return data().getEnterThemeData()["theme_id"].number() == kTheme; }
    void spin()
    {
        // The order matters: the coins are checked and the spin is marked as started before the
        // event asks for the reels.
        data().checkCoinsCanSpin();
        data().onSpinStart();
        theme().getEventManager().dispatch(SlotCommonEvents::START_SPIN);
    }

    struct Owner : Object {};
    std::shared_ptr<Owner> owner = std::make_shared<Owner>();
    int ways = 0; // to the lobby
};

TEST_F(ThemeEntranceTest, leadsInAndOut)
{
    // No theme is registered for 79, so it is refused at once.
    EXPECT_FALSE(enter(79));
    EXPECT_TRUE(enter(kTheme));
    EXPECT_TRUE(CurrentScene::inTheme());
    step(1);
    EXPECT_TRUE(isEntered());
    EXPECT_FALSE(theme().isInEnterThemeProcess());

    theme().onExit();
    step(0.2);
    EXPECT_EQ(sent("out_of_theme"), 1);
    EXPECT_EQ(ways, 1);
}

TEST_F(ThemeEntranceTest, aReplyWithoutCoinsOpensTheThemeAndKeepsTheBalance)
{
    user().setCoins(777);
    // The server's own answer is held back, so the reply pushed below, which has no coins, is the
    // one that opens the theme.
    network.silence("enter_theme");
    enter(kTheme);
    step(0.2);
    network.push("enter_theme", {{"theme_id", kTheme}});
    step(1);
    EXPECT_TRUE(isEntered());
    EXPECT_EQ(user().getCoins(), 777);
    EXPECT_EQ(ways, 0);
}

TEST_F(ThemeEntranceTest, controllersHearTheReplyOnceWhenTheThemeHasItsBets)
{
    struct Listener : Controller {
        Listener()
        {
            on("enter_theme", [this](const Value&) { bets.push_back(data().getMinBet()); });
        }
        std::vector<double> bets;
    } listener;
    enter(kTheme);
    step(1);
    // One entry shows that the reply was heard once, and its value that the bets were set before
    // the listener was called.
    EXPECT_EQ(listener.bets, std::vector<double>{10000});
}

TEST_F(ThemeEntranceTest, aSpinWhoseReplyCannotBeHandledLeadsToTheLobby)
{
    ThemeEntrance::getInstance().enterTheme(kTheme, "quest");
    step(0.2);
    // The port is replaced only after the theme has been entered, so the exception strikes while
    // the spin's reply is handled and not during the entrance.
    Ports::VIP::isHighLimitEnabled.provide(*owner, []() -> bool { throw std::runtime_error("a bug"); });
    server.lay("batch_spin", json(R"({"list":[{"levelup":[{"bet_per_line":[10000]}]}]})"));
    spin();
    step(0.2);
    EXPECT_EQ(ways, 1);
}

TEST_F(ThemeEntranceTest, aLostLineOnlyDelaysIt)
{
    network.silence("enter_theme");
    enter(kTheme);
    step(1);
    // Waiting alone neither opens the theme nor gives up; it opens after the line has broken and
    // come back.
    EXPECT_FALSE(isEntered());
    breakLine();
    step(3);
    EXPECT_TRUE(isEntered());
    EXPECT_EQ(ways, 0);
}

TEST_F(ThemeEntranceTest, aSpinWhoseReplyWasLostIsFinishedAfterTheReconnect)
{
    enter(kTheme);
    step(0.2);
    double before = user().getCoins();
    server.lay("batch_spin", {{"list", Value::list({{{"base_win", 700}}})}});
    network.silence("batch_spin");
    spin();
    step(0.2);
    breakLine();
    step(3);
    EXPECT_EQ(data().getTotalWin(), 700);
    // One stake and one win: the reconnect fetches the result without charging the spin a second
    // time.
    EXPECT_EQ(user().serverCoins, before - data().getCurBet() + 700);
}

TEST_F(ThemeEntranceTest, freeGamesGoOnAtTheNextVisit)
{
    enter(kTheme);
    step(0.2);
    server.lay("batch_spin",
               {{"list", Value::list({{{"base_win", 700}, {"free_game", {{"free_spins", 9}}}}})}});
    spin();
    step(0.2);
    theme().onExit();
    enter(kTheme);
    step(0.2);
    // The second visit gets the nine free spins and the 700 won so far from the reply to its
    // entrance.
    EXPECT_TRUE(data().getFreeGameState());
    EXPECT_EQ(data().getFreeSpinLeftTimes(), 9);
    EXPECT_EQ(data().getTotalWin(), 700);
}

TEST_F(ThemeEntranceTest, itsTablesLeaveMemoryWithIt)
{
    constexpr size_t kTables = 1000;
    std::string tables = "[]";
    // Starts from one empty list and adds 999 more, which makes kTables of them.
    for (size_t i = 1; i < kTables; ++i) tables += ",[]";
    write("CustomConfig", R"({"tables": [)" + tables + "]}");
    size_t before = Value::alive();
    enter(kTheme);
    step(0.2);
    EXPECT_EQ(data().getCustomConfig("tables").length(), kTables);
    theme().onExit();
    // The old scene holds the theme, so it has to be replaced before the tables can go.
    Stage::shared().runScene(std::make_shared<Scene>());
    step(0.2);
    // If the tables had stayed, at least 1000 more values would be alive. A few others may remain,
    // so equality is not asked for.
    EXPECT_LT(Value::alive(), before + kTables);
}

TEST_F(ThemeEntranceTest, aBrokenThemeLeadsBackToTheLobby)
{
    EXPECT_TRUE(enter(kBroken));
    // No step is needed, as the way back is taken within the call. It still returns true because
    // the id is registered.
    EXPECT_EQ(ways, 1);
}

TEST_F(ThemeEntranceTest, aReplyOpensOnlyTheThemeThatItIsFor)
{
    enter(kOther);
    // The answer for the other theme arrives while this one is awaited. It must neither open a
    // scene nor lead to the lobby.
    enter(kTheme); // before the server has answered
    step(1);
    EXPECT_TRUE(isEntered());
    EXPECT_EQ(ways, 0);
}

TEST_F(ThemeEntranceTest, oneThemeMakesRoomForTheNext)
{
    enter(kTheme);
    step(0.2);
    // Kept as a copy, because theme() gives the second theme from here on.
    auto first = dynamic_cast<PlayScene&>(*Stage::shared().scene()).theme;
    enter(kTheme);
    step(0.2);
    EXPECT_TRUE(first->isLeft());
    EXPECT_FALSE(theme().isLeft());
    EXPECT_EQ(ways, 0);
    // A spin shows that replies still reach the new theme after the old one has gone.
    spin();
    step(0.2);
    EXPECT_TRUE(data().getRetData()["coins"].exists());
}

} // namespace
