/*
 * Checks the timing of reels and the drawing of wins on a small board of five columns, with a
 * theme written to files by the fixture. Board overrides the hooks of the board manager and
 * appends what it is told to draw to one string, which drawnAfter() empties as it reads. Listeners
 * on the theme's events append a time and a name to a second string, which spin() clears, fills by
 * playing one laid reply, and returns. The tests compare both strings as a whole, so order and
 * count matter as much as content.
 */
#include "engine/core/Text.h"
#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/ThemePause.h"
#include "tests/slots/SmallTheme.h"

namespace Events = SlotCommonEvents;

namespace {

/// Writes down what it draws: pay line, column and row around winning symbols, and columns with suspense.
struct Board : SlotBaseBoardManager {
    using SlotBaseBoardManager::SlotBaseBoardManager;

    void playCellRoundEffect(Vec2, int, int col, int row, int lineIndex) override
    {
        drawn += format("%d:%d%d ", lineIndex, col, row);
    }
    // Columns count from 1 to 5, so the usual 9 means no suspense, and 4 means suspense on columns
    // 4 and 5.
    bool hasReelAnticipation(int col) override { return col >= suspense; }
    void createReelAnticipationEffect(int col) override { drawn += format("+%d ", col); }
    void removeReelAnticipationEffect(int col) override { drawn += format("-%d ", col); }
    // With isOwnWay set the player is never offered a fast stop, so "offered" is missing from what
    // happened.
    void onSpinStartHandler() override { canFastStop = !isOwnWay; }
    ColumnStopConfig getSpinColStopAction(const ColumnStopConfig& usual, const Value& theme_info,
                                          int col) override
    {
        ColumnStopConfig own = usual;
        // Only the column named in the reply is delayed; the others keep their usual times.
        if (theme_info["slow"] == Value(col)) own.stopDelay += 2;
        return own;
    }
    void addCustomWinPosAnimate(std::vector<Action>& round) override
    {
        // Joins the end of the round of drawing, so it runs after the winning cells are drawn and
        // before they are drawn again.
        if (isOwnWay) round.push_back(call([this] { drawn += "extra "; }));
    }

    bool isOwnWay = false;
    std::string drawn;
    int suspense = 9; // the first column that is worth it
};

/// A theme of five reels and three rows that pays on lines: the middle row, and one that goes up.
struct SpinTest : SmallTheme {
    SpinTest()
    {
        // The base constructor has already written these tables; here they are replaced before
        // open() builds the theme from them.
        write("SymbolConfig", "{}");
        // Rows in pay_lines count from 0 and drawn rows from 1: the entry 2 is drawn as row 3.
        write("ReelConfig", R"({"board_list": {"base": {"theme_reels": [[1], [1], [1], [1], [1]],
                                "pay_lines": [[1, 1, 1, 1, 1], [2, 2, 1, 0, 0]]}}})");
        Files::writePath(folder + "/small/ui/main_game.json", *Files::read("theme_test/ui/main_game.json"));
        connect();
        BaseSlotControl& control = open(
            {.module_config = {themeModule<Board>("board"), themeModule<SlotRespinBehaviorManager>("steps")},
             .behavior_config = {{"board", "steps"}}});
        control.onLoading({});
        control.onEnter(Value::table());
        step(1);
        user().setCoins(1000000);
        const std::pair<const char*, const char*> events[] = {{Events::SPECIAL_TYPE::START, "special"},
                                                              {Events::ALLOW_FAST_STOP, "offered"},
                                                              {Events::ON_FAST_STOP, "hurried"},
                                                              {Events::ON_REEL_STOP, ""},
                                                              {Events::ON_ALL_REEL_STOP, "end"}};
        // A reel stop has an empty name and shows only its column, so "1.1 1" is column 1 stopping
        // 1.1 s after the press.
        for (const auto& [event, name] : events)
            control.getEventManager().regist(event, [this, name = name](const Value& data, auto&) {
                std::string col = data["col"] ? data["col"].toText() : "";
                happened += format("%.1f %s%s, ", Clock::now() - pressed, name, col.c_str());
            });
    }
    Board& board() { return dynamic_cast<Board&>(*scene->theme->getThemeModule("board")); }
    std::string drawnAfter(double seconds)
    {
        step(seconds);
        return std::exchange(board().drawn, "");
    }
    /// What happened in a spin, and when.
    std::string spin(const Value& result)
    {
        happened.clear();
        pressed = Clock::now();
        server.lay("batch_spin", {{"list", Value::list({result})}});
        scene->theme->touchSpinBtnEnded();
        // Eight seconds outlast the slowest spin here, which ends at 6.0. The main game is then
        // finished by hand, so that the next spin can follow.
        step(8);
        data().onMainFinish();
        return happened;
    }

    std::string happened;
    double pressed = 0;
};

TEST_F(SpinTest, showsAllWinsAndThenLineByLine)
{
    data().onRecvBatchSpinData(json(R"({"win_pos_list": [[1, 2], [2, 2], [5, 1]],
        "win_lines": [{"line": 1, "count": 2}, {"line": 2, "count": 3, "reverse": 1},
                      {"line": 2, "count": 1000000000, "col_ck": 3}, {"line": 7, "count": 3}]})"));
    scene->theme->getEventManager().dispatch(Events::BEHAVIOR_STEP::WIN_POS_LIST);
    // Index 0 stands for all wins together. Each turn takes 3 s, so after this first short wait
    // every further 3 s catch exactly one turn.
    EXPECT_EQ(drawnAfter(0.1), "0:12 0:22 0:51 ");
    EXPECT_EQ(drawnAfter(3), "1:12 1:22 ");
    EXPECT_EQ(drawnAfter(3), "2:51 2:41 2:32 ");
    EXPECT_EQ(drawnAfter(3), "2:43 2:53 ") << "what lies outside of the board is left out";
    EXPECT_EQ(drawnAfter(3), "") << "no such line";
    EXPECT_EQ(drawnAfter(3), "0:12 0:22 0:51 ");
    board().stopDrawAnimate();
    EXPECT_EQ(drawnAfter(10), "");

    data().onRecvBatchSpinData(json(R"({"win_pos_list": [[3, 3]]})"));
    scene->theme->getEventManager().dispatch(Events::BEHAVIOR_STEP::WIN_POS_LIST);
    EXPECT_EQ(drawnAfter(3.1), "0:33 0:33 ") << "won without a line";
}

TEST_F(SpinTest, stopsInTimeForSuspenseAndForHurry)
{
    Value plain = json(R"({"theme_info": {}})"), special = json(R"({"theme_info": {"special_type": 1}})");
    // Reels stop 0.2 s apart. The special reply below moves the whole row back by 3 s, from 0.2 to
    // 3.2 for the offer and from 1.1 to 4.1 for the first reel.
    EXPECT_EQ(spin(plain), "0.2 offered, 1.1 1, 1.3 2, 1.5 3, 1.7 4, 1.9 5, 2.0 end, ");
    EXPECT_EQ(spin(special), "0.0 special, 3.2 offered, 4.1 1, 4.3 2, 4.5 3, 4.7 4, 4.9 5, 5.1 end, ");
    board().suspense = 4;
    // Each column with suspense adds 2 s, and the delays add up: column 4 moves from 1.7 to 3.7,
    // column 5 from 1.9 to 5.9.
    EXPECT_EQ(spin(plain), "0.2 offered, 1.1 1, 1.3 2, 1.5 3, 3.7 4, 5.9 5, 6.0 end, ");
    EXPECT_EQ(drawnAfter(0), "+4 -4 +5 -5 ");
    data().setAutoSpin(true);
    // In auto spin the special reply is neither announced nor waited for, and although suspense is
    // still 4, no effect is drawn.
    EXPECT_EQ(spin(special), "0.2 hurried, 0.8 1, 0.9 2, 0.9 3, 0.9 4, 1.0 5, 1.1 end, ");
    EXPECT_EQ(drawnAfter(0), "");
    data().setAutoSpin(false);
    board().suspense = 9;

    auto& popups = PopupController::getInstance();
    popups.mergePopupConfig("tip", {.create = [](const std::string&, const Value&) {
                                return std::make_shared<CreatorNode>("", "tip");
                            }});
    // Both timers run out inside spin(): the popup opens before the offer is due at 0.2 and hides
    // at 1.5, which puts the offer off until 2.0.
    Scheduler::shared().after(0.1, [&popups] { popups.addDialogToPopupTail("tip"); });
    Scheduler::shared().after(1.5, [&popups] { popups.getDialogByKey("tip")->hide(); });
    std::string seen = spin(plain);
    EXPECT_TRUE(seen.starts_with("2.0 offered, ")) << "not behind a popup, but " << seen;
}

TEST_F(SpinTest, aThemeChangesHowReelsStopAndWhatLinesShow)
{
    board().isOwnWay = true;
    // Column 2 stops at 1.3 + 2 = 3.3, after column 5, and the end waits for whichever reel is
    // last.
    EXPECT_EQ(spin(json(R"({"theme_info": {"slow": 2}})")), "1.1 1, 1.5 3, 1.7 4, 1.9 5, 3.3 2, 3.4 end, ");
    data().onRecvBatchSpinData(json(R"({"win_pos_list": [[3, 3]]})"));
    scene->theme->getEventManager().dispatch(Events::BEHAVIOR_STEP::WIN_POS_LIST);
    EXPECT_EQ(drawnAfter(3.1), "0:33 extra 0:33 ");
}

TEST_F(SpinTest, beneathADialogOnlyAutoSpinWaitsForItsTurn)
{
    // Checks that nothing spins during a second of pause, then resumes and tells whether a spin
    // began at once.
    auto spinsLater = [this] {
        step(1);
        EXPECT_FALSE(data().isSpinning());
        ThemePause::resumeTheme();
        step(0.1);
        return data().isSpinning();
    };
    ThemePause::pauseTheme();
    scene->theme->touchSpinBtnEnded(); // in the very frame in which it opens
    // A press under the pause is dropped, not kept for later.
    EXPECT_FALSE(spinsLater());

    ThemePause::pauseTheme();
    scene->theme->enableAuto(true);
    scene->theme->enableAuto(false);
    EXPECT_FALSE(spinsLater()) << "switched off again";

    ThemePause::pauseTheme();
    scene->theme->enableAuto(true);
    EXPECT_TRUE(spinsLater());
}

TEST_F(SpinTest, stoppedBetweenTwoSpinsAutoSpinStillMakesTheOneThatIsDue)
{
    data().setAutoSpin(true);
    // Stands in for the step that asks for the next auto spin. The spin starts between 0.3 and 0.5
    // s later, and switching off in between does not cancel it.
    scene->theme->getEventManager().dispatch(Events::BEHAVIOR_STEP::AUTO_SPIN,
                                             {{"callback", callable([] {})}});
    step(0.3);
    scene->theme->enableAuto(false);
    EXPECT_FALSE(data().isSpinning());
    step(0.2);
    EXPECT_TRUE(data().isSpinning());
}

TEST_F(SpinTest, aGrantedSpinCostsNothing)
{
    user().setCoins(5);
    scene->theme->getEventManager().dispatch(Events::ON_OOC_SPIN, {{"base_win", 70}});
    step(0.4);
    EXPECT_FALSE(data().isSpinning());
    step(3);
    EXPECT_TRUE(happened.ends_with("end, "));
    // The win of 70 is counted, but the balance is still 5: no bet was taken and nothing has been
    // paid out yet.
    EXPECT_EQ(data().getTotalWin(), 70);
    EXPECT_EQ(user().getCoins(), 5);
}

} // namespace
