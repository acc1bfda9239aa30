/*
 * Plays the Grimvale theme in its real scene and checks what the player sees and hears. The
 * fixture connects, enters the theme and lets time run until the entrance is over. Tests then
 * drive the theme with events, with made-up server results or by calling its modules, and advance
 * time by step() where something has to run. Sounds are compared by file name, so those of an
 * earlier action have to be silenced before the next one is checked. The scene and the data are
 * reached through shared instances, which is why the helpers can be static.
 */
#include "engine/audio/Sound.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/DataFile.h"
#include "src/Common/ScreenControl.h"
#include "src/HControllers/AudioControl.h"
#include "src/Ports/Challenge.h"
#include "src/SlotGameTheme/Managers/SlotFooterManager.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Themes/Grimvale/Managers/BaseBoardManager.h"
#include "src/Themes/Grimvale/Managers/FreeBoardManager.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/UI/Popup/CreatorNode.h"
#include "tests/player/LoginFixture.h"

namespace Events = SlotCommonEvents;
using grimvale::ScatterComponent;

namespace {

struct GrimvaleTest : LoginFixture {
    GrimvaleTest()
    {
        Files::setSearchPaths({"build/art/res", "res"});
        Random::seed(3);
        // Treats any package as present. The registry is static, so the destructor has to take
        // this test out again or it would carry over into later tests.
        ClassRegistry::setPackageTest([](const std::string&) { return true; });
        HeaderFooterControl::getInstance();
        connect();
        ThemeEntrance::getInstance().enterTheme(12002);
        // Lets the entrance play out first, so that quiet() also stops the sounds it started.
        step(4);
        quiet();
    }
    ~GrimvaleTest() override { ClassRegistry::setPackageTest({}); }

    static SlotDataManager& data() { return SlotDataManager::getInstance(); }
    // Works only while the play scene is on stage; with another scene the cast throws
    // std::bad_cast.
    static BaseSlotControl& theme() { return *dynamic_cast<PlayScene&>(*Stage::shared().scene()).theme; }
    static void tell(const char* event, const Value& with)
    {
        theme().getEventManager().dispatch(event, with);
    }
    template <class Board>
    static ScatterComponent& scatters(const char* module)
    {
        return *dynamic_cast<Board&>(*theme().getThemeModule(module)).template component<ScatterComponent>();
    }
    void quiet()
    {
        AudioControl::getInstance().stopAllEffects();
        step(kFrame);
    }
    static std::string heard()
    {
        std::string names;
        for (const std::string& file : Sound::shared().playing()) {
            // A path like "a/b/WheelSymbol.mp3" gives "WheelSymbol ". Without a slash rfind
            // returns npos, and npos + 1 wraps to 0, the start of the name.
            size_t start = file.rfind('/') + 1;
            std::string name = file.substr(start, file.rfind('.') - start);
            // The background music goes on through quiet(), so it is left out; otherwise no check
            // could expect silence.
            if (name != "base_background") names += name + " ";
        }
        return names;
    }
    /// These moons lie on reels 2 to 4, a text for each with a letter for each row.
    void receive(std::array<const char*, 3> moons)
    {
        // Each text needs four letters from this table, as at() throws on others: "...a" becomes
        // 9, 9, 9, 12. Reels 1 and 5 are filled with 9.
        const std::map<char, int> keys = {{'.', 9}, {'a', 12}, {'c', 14}, {'w', 16}, {'b', 17}, {'x', 18}};
        Value columns = Value::list({Value::list({9, 9, 9, 9})});
        for (const char* moon : moons) {
            Value column = Value::table();
            for (int row = 0; row < 4; ++row) column.add(keys.at(moon[row]));
            columns.add(column);
        }
        columns.add(Value::list({9, 9, 9, 9}));
        data().onRecvBatchSpinData({{"item_list", columns}, {"theme_info", Value::table()}});
    }
};

TEST_F(GrimvaleTest, aFeatureCanTakeTheSpinKeyAndGiveItBack)
{
    int presses = 0;
    theme().copyFuncToKeyBoard({{"touch_from", "wheel"}, {"touch_func", callable([&] { ++presses; })}});
    // Names no function, which gives the key back, but it comes from someone who doesn't hold it.
    // The wheel must keep the key, so the next press is counted and starts no spin.
    theme().copyFuncToKeyBoard({{"touch_from", "another"}});
    Keyboard::shared().confirm();
    EXPECT_FALSE(data().isSpinning());
    // The holder itself gives the key back: the second press spins, and presses stays at 1.
    theme().copyFuncToKeyBoard({{"touch_from", "wheel"}});
    Keyboard::shared().confirm();
    EXPECT_TRUE(data().isSpinning());
    EXPECT_EQ(presses, 1);
}

TEST_F(GrimvaleTest, featuresFindTheFooterAndCanHideTheHeadersButtons)
{
    Vec2 bet = theme().getFooterBetLabelWorldPos();
    EXPECT_LT(bet.x, theme().getFooterWinWordPos().x);
    for (const char* kind : {"win", "free_count", "total_bet"})
        EXPECT_LT(theme().getFooterNodesPos(kind).value().y, theme().getAutoNode().y) << kind;
    EXPECT_FALSE(theme().getFooterNodesPos("spin"));

    ThemeHeader& header = *theme().getHeader();
    header.need("events_node").setVisible(false);
    theme().setHeaderEnableByPart(false);
    // The second call finds the buttons hidden already. If it remembered that as their former
    // state, lobby_node wouldn't come back below.
    theme().setHeaderEnableByPart(false);
    EXPECT_FALSE(header.need("lobby_node").isShown());
    EXPECT_TRUE(header.need("coins_node").isShown());
    theme().setHeaderEnableByPart(true);
    EXPECT_TRUE(header.need("lobby_node").isShown());
    EXPECT_FALSE(header.need("events_node").isShown()) << "it was hidden before";
}

TEST_F(GrimvaleTest, aWinIsCelebratedByItsTierAndOffersTheChallengeItsToken)
{
    struct Case {
        double bets;
        bool hideFont;
        std::string tier; // empty: no celebration
    };
    int tokens = 0, ends = 0;
    // Adds 1 for a slot that is shown and 0 for a hidden one, so a token nobody could see isn't
    // counted.
    Ports::Challenge::showChallengeToken.provide(theme(), [&](Node& slot) { tokens += slot.isShown(); });
    auto& footer = dynamic_cast<SlotFooterManager&>(*theme().getThemeModule("footerManager"));
    // The tiers begin at 10, 25, 50 and 100 bets, and the bound itself belongs to the higher tier:
    // 24.9 is still big, 25 is huge.
    for (const Case& win : {Case{9.9, false, ""},
                            {10, false, "big"},
                            {24.9, false, "big"},
                            {25, false, "huge"},
                            {50, false, "massive"},
                            {100, false, "sensational"},
                            {1000, true, "sensational"}}) {
        SCOPED_TRACE(win.bets);
        tokens = ends = 0;
        quiet();
        // The win is given in coins beside a bet of 1000, so 24.9 bets are 24,900 coins.
        footer.startRollup(win.bets * 1000, 0, callable([&] { ++ends; }), 1000, {{"hideFont", win.hideFont}});
        step(0.1);
        auto* display = theme().getFooter()->find<BigWinDisplay>("big_win");
        ASSERT_EQ(display != nullptr, !win.tier.empty());
        if (display) {
            display->skip();
            step(0.1);
            // A "big" win matches none of these names, so for it all three sounds must be absent.
            for (std::string tier : {"huge", "massive", "sensational"})
                EXPECT_EQ(heard().find("tier_" + tier) != std::string::npos, tier == win.tier) << tier;
            EXPECT_TRUE(display->need("root.title.words").isShown());
            // Skipping must not end the win yet; the callback comes once, in the seconds that
            // follow.
            EXPECT_EQ(ends, 0);
        }
        step(4);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(tokens, win.tier.empty() ? 0 : 1);
    }
}

TEST_F(GrimvaleTest, pausedAutoSpinReturnsWithTheSpinsThatWereLeft)
{
    auto& manager = dynamic_cast<SlotFooterManager&>(*theme().getThemeModule("footerManager"));
    ThemeFooter& footer = *theme().getFooter();
    // A pause while auto spin is off must leave nothing behind that recoverAutoSpin() could switch
    // on.
    manager.pauseAutoSpin();
    manager.recoverAutoSpin();
    EXPECT_FALSE(data().isAutoSpin()) << "it was never on";

    footer.displayAutoplayInterface(true);
    footer.need<Button>("autoplay.root.btn_0").click();
    step(0.1);
    manager.pauseAutoSpin();
    EXPECT_FALSE(data().isAutoSpin());
    manager.recoverAutoSpin();
    EXPECT_TRUE(data().isAutoSpin());
    EXPECT_EQ(footer.need<Label>("spin_node.hint").text(), "9 LEFT");
}

TEST_F(GrimvaleTest, moonsSoundWhenTheyMatterAndOneIsCollected)
{
    struct Case {
        std::array<const char*, 3> moons;
        const char* sounds; // when reels 2, 3 and 4 land by themselves
        const char* sound4; // when reel 4 is stopped by a tap
        bool anticipates;
        std::string collected; // column, row, key
        bool isFree = false;
    };
    auto& base = scatters<grimvale::BaseBoardManager>("baseBoardManager");
    auto& free = scatters<grimvale::FreeBoardManager>("freeBoardManager");
    auto check = [&](const Case& c) {
        std::string name = std::string(c.moons[0]) + " " + c.moons[1] + " " + c.moons[2];
        ScatterComponent& board = c.isFree ? free : base;
        receive(c.moons);
        // Takes the result that receive() has just stored, so it has to run after that and before
        // the board is asked about anticipation and the collected moon.
        board.handleSpinResult();
        // In these cases reel 4 is anticipated when reels 2 and 3 both hold a b. Two on reel 2
        // alone, as in "b.b.", are not enough.
        EXPECT_EQ(board.hasReelAnticipation(4), c.anticipates) << name;
        const auto& moon = board.getCollectPos();
        std::string collected =
            moon ? std::to_string(moon->col) + std::to_string(moon->row) + " " + std::to_string(moon->key)
                 : "";
        EXPECT_EQ(collected, c.collected) << name;
        for (int col = 1; col <= 5; ++col) board.onReelFallBottom(col, false);
        EXPECT_EQ(heard(), c.sounds) << name;
        quiet();
        // Lands reel 4 once more with the same result, now as if tapped. The quiet() before it
        // leaves just the sound of this landing.
        board.onReelFallBottom(4, true);
        EXPECT_EQ(heard(), c.sound4) << name;
        quiet();
    };
    // With no b on reel 2, the one on reel 3 is of no use and stays silent.
    check({{"....", ".b..", "...."}, "", "", false, ""});
    // The a lies in the last row of reel 4 and has key 12, hence "44 12": columns and rows count
    // from 1.
    check({{"b...", "....", "...a"}, "SmartSound1 ", "", false, "44 12"});
    // The x does two things: it sounds as the third moon after the two b, and it is collected from
    // row 2.
    check({{"b...", "..b.", ".x.."}, "SmartSound1 SmartSound2 SmartSound3 ", "SmartSound3 ", true, "42 18"});
    // Two moons on reel 4 could be collected, but just one is: the c in row 4, not the a in row 1.
    check({{"b.b.", "....", "a..c"},
           "SmartSound2 IncrementSymbol SmartSound3 ",
           "IncrementSymbol ",
           false,
           "44 14"});
    check({{"b...", "b...", "w..."}, "SmartSound1 SmartSound2 WheelSymbol ", "WheelSymbol ", true, ""});
    // In the free games a b on reel 4 sounds as the second after the one on reel 2; alone, as in
    // the next case, it is silent.
    check({{"b...", "....", "b..."}, "SmartSound1 SmartSound2 ", "SmartSound2 ", false, "", true});
    check({{"....", "....", "b..."}, "", "", false, "", true});
}

TEST_F(GrimvaleTest, fourWildSymbolsInARowTease)
{
    auto roll = [](std::initializer_list<int> keys) {
        for (int key : keys) tell(Events::ON_SYMBOL_ROLLING_UPDATE, {{"key", key}, {"col", 2}});
    };
    tell(Events::START_SPIN, {{"board_type", "none"}});
    quiet();
    // The 5 ends the first run at three wilds. The 18 doesn't end a run, so 1, 18, 1 and the two
    // wilds of the next call make four.
    roll({1, 1, 1, 5, 1, 18, 1});
    EXPECT_EQ(heard(), "");
    roll({1, 1});
    EXPECT_EQ(heard(), "Wild_Teaser_FlybyR2 ");
}

TEST_F(GrimvaleTest, theSoundOfWildReelsEndsWithTheReelsAlsoWhenNobodyNamesThem)
{
    quiet();
    tell(Events::START_SPIN, {{"board_type", "free"}});
    EXPECT_EQ(heard(), "Wild_Teaser_FlybyStack ");
    // The data names no wild reels, so the five stops alone have to end the sound.
    for (int col = 1; col <= 5; ++col) tell(Events::ON_REEL_STOP, {{"board_type", "free"}, {"col", col}});
    EXPECT_EQ(heard(), "");
}

TEST_F(GrimvaleTest, everyReelOfTheBaseGameWithWildsCanTease)
{
    Value boards = dataFile::read("theme table", "theme_loading/theme12002/Config/ReelConfig")["board_list"];
    for (int col = 2; col <= 5; ++col) {
        tell(Events::START_SPIN, {{"board_type", "none"}});
        // Drops the tease of the reel before, so heard() can name just the current one.
        quiet();
        // Rolls the whole strip past once. A strip changed so that it no longer holds four wilds
        // in a row fails here.
        for (const Value& key : boards["base"]["theme_reels"][col].list())
            tell(Events::ON_SYMBOL_ROLLING_UPDATE, {{"key", key}, {"col", col}});
        EXPECT_EQ(heard(), "Wild_Teaser_FlybyR" + std::to_string(col) + " ");
    }
}

TEST_F(GrimvaleTest, reelsAndJackpotLieBetweenHeaderAndFooterOnEveryScreen)
{
    ScreenControl::getInstance(); // announces the resizes
    SlotUIManager& ui = SlotUIManager::getInstance();
    auto onScreen = [&ui](const std::string& path) {
        const Node& node = *ui.getThemeNode(path);
        return node.world().bounds({0, 0, node.width(), node.height()});
    };
    // The last height is smaller than the one before, so the layout also has to shrink back and
    // not just grow.
    for (int height : {960, 1080, 1152, 1600, 2000, 1470}) {
        SCOPED_TRACE(height);
        Screen::setWindow(720, height);
        step(0.5);
        Value fit = ui.getMainViewAdaptInfo();
        Rect reels = onScreen("down_node.down_node.base_reel.reel_frame.frame_out");
        Rect land = onScreen("theme_bg.main");
        EXPECT_GT(reels.width, 0.7 * Screen::width());
        EXPECT_GE(reels.y, fit["ref_bottom_y"].number());
        // The jackpot panel may reach up to 4 units into the header's limit, but no further.
        EXPECT_LE(onScreen("down_node.down_node.bonus_node.node0.panel").top(),
                  fit["ref_top_y"].number() + 4);
        EXPECT_LE(fit["theme_top_distance"].number(), 310.1) << "the title would sink behind the jackpot";
        // The background has to cover the screen from the bottom edge to the top; 0.1 allows for
        // rounding.
        EXPECT_LE(land.y, 0.1);
        EXPECT_GE(land.top(), Screen::height() - 0.1);
    }
}

TEST_F(GrimvaleTest, aWheelWithoutTheServersRecordHoldsNobodyUp)
{
    int ended = 0;
    Value callback = Value::function([&ended](const Value&) { return Value(++ended); });
    tell(grimvale::ThemeEvents::ON_TRANSITION_BASE2WHEEL, {{"callback", callback}});
    // Checked without a step() in between: with no wheel to show, the transition has to call back
    // at once, as whoever sent the event waits for it.
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(data().getTotalWin(), 0);
}

TEST_F(GrimvaleTest, theJackpotIsWrittenInTheUnitOfTheBet)
{
    theme().updateBetList({{"bet_per_line", Value::list({500e6, 1e9})}});
    auto& jackpot = Stage::shared().scene()->findDeep("bonus_node")->need<Label>("node0.jpText.jpText");
    // Both texts are 1,000 bets. 500e6 x 1,000 is written as 500,000M and not as 500B, because a
    // bet of 500M sets the unit; with a bet of 1B it is 1,000B.
    for (auto [bet, text] : {std::pair(500e6, "500,000M"), {1e9, "1,000B"}}) {
        theme().setCurBet(bet);
        EXPECT_EQ(jackpot.text(), text);
    }
}

TEST_F(GrimvaleTest, aJackpotMayBeBoosted)
{
    double bet = data().getCurBet(), now = 1767225600;
    // Sets the tickets, asks for a boost and tells whether the dialog came up. With or without a
    // dialog, the callback must have been called exactly once by the end, or the win would wait
    // forever or be paid on twice.
    auto isOffered = [&](const Value& tickets, const Value& record) {
        DataCenter::set("user.jp_boost_stock", tickets);
        int answers = 0;
        Value callback = Value::function([&answers](const Value&) {
            ++answers;
            return Value();
        });
        tell(Events::REQUEST_JACKPOT_BOOST_COLLECT, {{"jp_win_data", record}, {"callback", callback}});
        step(0.5);
        auto* dialog =
            dynamic_cast<CreatorNode*>(Stage::shared().scene()->findDeep("theme_jackpot_boost_collect"));
        if (dialog) dialog->hide();
        step(1);
        EXPECT_EQ(answers, 1);
        return dialog != nullptr;
    };
    // The third item of a ticket is the time it ends: one ended a minute ago, the other has an
    // hour left.
    Value none = Value::table(), expired = Value::list({1, 0.5, now - 60}),
          usable = Value::list({2, 0.5, now + 3600});
    EXPECT_FALSE(isOffered(none, {{"jp_win", 1000 * bet}}));
    EXPECT_TRUE(isOffered(none, {{"jp_win", 1000 * bet}, {"boost", 0.5}})) << "the server has boosted it";
    EXPECT_FALSE(isOffered(Value::list({expired}), {{"jp_win", 1000 * bet}}));
    // A usable ticket is offered from 500 bets upwards; with 499 the same tickets bring no dialog.
    EXPECT_TRUE(isOffered(Value::list({expired, usable}), {{"jp_win", 500 * bet}}));
    EXPECT_FALSE(isOffered(Value::list({expired, usable}), {{"jp_win", 499 * bet}}));
}

TEST_F(GrimvaleTest, coinsThatDifferForThreePaidSpinsAreReported)
{
    User& user = User::getInstance();
    int before = sdk(Sdk::Kind::Analytics).count("coin_error");
    auto reports = [&](std::initializer_list<double> differences) {
        for (double difference : differences) {
            // The bet is part of the sum, so a difference of 0 means that both sides agree.
            user.serverCoins = user.getCoins() + data().getCurBet() + difference;
            tell(Events::START_SPIN, {{"board_type", "base"}});
        }
        int all = sdk(Sdk::Kind::Analytics).count("coin_error");
        // Returns the reports since the last call and moves before on to the new total, so the
        // calls below don't count each other's.
        return all - std::exchange(before, all);
    };
    EXPECT_EQ(reports({20000, -20000, 10000}), 0) << "the third is small enough";
    // The sign doesn't matter, and the limit lies between 10000, which passed above, and 10001.
    EXPECT_EQ(reports({20000, -10001, 20000}), 1);
    // A report doesn't start the count over: the fourth difference in a row is reported again. The
    // 0 in the next call does, so two after it are too few.
    EXPECT_EQ(reports({20000}), 1);
    EXPECT_EQ(reports({0, 20000, 20000}), 0);
}

} // namespace
