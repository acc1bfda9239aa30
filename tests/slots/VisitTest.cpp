/*
 * Follows a visit to a theme from its entrance to its exit by writing each stage into one log.
 * Small modules stand for the view, boards, steps and listeners, and append a word when they are
 * called. A test sends a reply or an event, lets time pass and compares the whole log, so a
 * changed order fails just as a missing call does. Reading the log empties it, and each check thus
 * sees only what came after the last one.
 */
#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/MiniGames.h"
#include "tests/slots/SmallTheme.h"

namespace Events = SlotCommonEvents;

namespace {

/// What happened in the theme, in order.
std::string visitLog;

std::string take()
{
    return std::exchange(visitLog, "");
}

/// For all small themes.
struct View : ThemeMainView {
    // The view is its own scene node. The base method is const but returns a node that can be
    // changed, hence the cast.
    Node& mainThemeScene() const override { return const_cast<View&>(*this); }
    void initThemeAdaption() override { visitLog += "fit "; }
    Value getLayoutResult() const override { return {}; }
};
// Themes find the view by this name in their mainView.
const auto view = ClassRegistry::entryOf<View>("tests/slots/View");

/// Its steps write down their numbers. Step 3 jumps to the free board.
struct VisitSteps : SlotBoardBehavior {
    using SlotBoardBehavior::SlotBoardBehavior;

    void bindBoardManager(SlotBoard&) override {}
    int currentProcessStep() const override { return step; }
    void setStepPosTo(int position) override { step = position; }
    // Knows a single name, "freespin_start", which stands at 3; any other leaves the position
    // alone.
    void setStepPosTo(const std::string& name) override { step = name == "freespin_start" ? 3 : step; }
    void stepToNextSequence() override
    {
        // The number is written before the jump is sent, so the log shows the step ahead of the
        // board it leads to.
        visitLog += "step" + std::to_string(++step) + " ";
        if (step == 3) dispatchEvent(Events::BOARD_FLOW::JUMP, {{"from_behavior", "freespin_start"}});
    }

    int step = 0;
};

// The parameter makes two distinct types of one class, so both can be modules of the same theme.
template <int kind>
struct VisitBoard : SlotBoard {
    using SlotBoard::SlotBoard;

    std::string getBoardType() const override { return kind == 1 ? "base" : "free"; }
    void setBoardActive(bool active) override
    {
        // Only switching on is logged; the board that is switched off leaves no word.
        if (active) visitLog += getBoardType() + "! ";
    }
    // "_again" marks a board that is restored after a return to the game, not reached by playing.
    void onEnterBoard(const std::string& from, const Value&, bool is_recover) override
    {
        visitLog += "from_" + from + (is_recover ? "_again " : " ");
    }
    Vec2 getCenterWorldPos() const override { return {}; }
};

/// Writes down the events of the entrance.
struct Witness : BaseThemeModule {
    using BaseThemeModule::BaseThemeModule;

    EventMap getEventMap() override
    {
        EventMap map;
        for (const char* event : {Events::ON_ENTER_THEME, Events::ENTER_THEME_PROCESS::DISABLE_THEME_BUTTONS,
                                  Events::RECONNECT::INIT_RECONNECT_VIEW, Events::RECONNECT::FIRST_FREE_SPIN,
                                  Events::RECONNECT::FREE_SPIN, Events::RECONNECT::BONUS_GAME,
                                  Events::RECONNECT::SET_BEHAVIOR_STEP, Events::FINISH_ENTER_THEME_NORMAL,
                                  Events::FINISH_ENTER_THEME_RECONNECT, Events::ON_SPIN_RESULT,
                                  Events::ON_SPIN_REFUSED, Events::ON_COLLECT_COINS_BACK})
            map.push_back({event, [event](const Value&, auto&) { visitLog += std::string(event) + " "; }});
        return map;
    }
    void onInit() override { visitLog += "init "; }
    void onDestroy() override { visitLog += "destroyed "; }
};

/// Ends the visit in the middle of an event.
struct Leaver : BaseThemeModule {
    using BaseThemeModule::BaseThemeModule;
    EventMap getEventMap() override { return {on(Events::ON_OUT_OF_COINS, &Leaver::leave)}; }
    void leave()
    {
        // The exit destroys the modules, this one included, before it returns. The object itself
        // must still exist, as the next line asks it for its state.
        getMainCtl().onExit();
        visitLog += isDestroyed() ? "left " : "";
    }
    void onDestroy() override { visitLog += "leaver "; }
};

struct VisitTest : SmallTheme {
    VisitTest()
    {
        // The log is shared by all tests, so words from the end of the previous one are thrown
        // away first.
        take();
        connect();
        SlotTheme theme;
        // The order counts when the theme ends: modules are destroyed from the last to the first.
        theme.module_config = {
            themeModule<Witness>("witness"),          themeModule<Leaver>("leaver"),
            themeModule<VisitBoard<1>>("base_board"), themeModule<VisitBoard<2>>("free_board"),
            themeModule<VisitSteps>("base_steps"),    themeModule<VisitSteps>("free_steps")};
        // Pairs each board with its steps. The last pair names no module and must do no harm.
        theme.behavior_config = {
            {"base_board", "base_steps"}, {"free_board", "free_steps"}, {"none", "none"}};
        theme.mainView = "tests/slots/View";
        open(theme, 12002).onLoading({});
        // Messages sent while opening are dropped, so that tests count only their own.
        network.sent.clear();
    }
    BaseSlotControl& theme() { return *scene->theme; }
    std::string enter(std::string_view reply = "{}")
    {
        theme().onEnter(json(reply));
        step(1);
        return take();
    }
    void tell(const char* event, const Value& data = {}) { theme().getEventManager().dispatch(event, data); }
    /// The server's next answer to a spin has these fields.
    void spin(const Value& answer)
    {
        data().checkCoinsCanSpin();
        data().onSpinStart();
        // The answer has to lie ready before the event sends the request.
        server.lay("batch_spin", {{"list", Value::list({answer})}});
        tell(Events::START_SPIN);
        step(0.1);
    }
};

TEST_F(VisitTest, entersStepByStep)
{
    // The view is fitted before the modules start, and the base board is shown only after that.
    EXPECT_EQ(enter(), "ON_ENTER_THEME ENTER_THEME_PROCESS.DISABLE_THEME_BUTTONS fit init base! "
                       "FINISH_ENTER_THEME_NORMAL ");
    EXPECT_FALSE(theme().isInEnterThemeProcess());
}

TEST_F(VisitTest, followsTheScreensShape)
{
    enter();
    Screen::setWindow(720, 1600);
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE);
    // Half of the new height of 1600: the content stays in the middle.
    EXPECT_EQ(scene->getLayerNode("content")->y(), 800);
    EXPECT_EQ(take(), "fit ");
    // The screen is shared, so later tests need the old size back.
    Screen::setWindow(720, 1470);
}

TEST_F(VisitTest, waitsForTheGameAndGoesOnWhenNobodyCallsBack)
{
    Once<> shown;
    // Keeps the answer instead of giving it, which holds the entrance open until the test calls
    // it.
    auto show = [&shown](const Once<>& answer) { shown = answer; };
    Ports::MiniGames::checkAndShowRemind.provide(user(), show);
    enter();
    EXPECT_TRUE(theme().isInEnterThemeProcess());
    EXPECT_EQ(enter(), "") << "entered twice";
    shown();
    EXPECT_EQ(take(), "FINISH_ENTER_THEME_NORMAL ");

    auto fail = [](const Once<>&) { throw std::runtime_error("a broken reminder"); };
    // A reminder that throws can never answer, and the entrance has to finish all the same.
    Ports::MiniGames::checkAndShowRemind.provide(user(), fail);
    EXPECT_NE(enter().find("FINISH_ENTER_THEME_NORMAL"), std::string::npos);
}

TEST_F(VisitTest, goesOnWithTheFeatureThatThePlayerLeft)
{
    auto remind = [](const Once<>&) { ADD_FAILURE() << "the reminder's switch does nothing now"; };
    Ports::MiniGames::checkAndShowRemind.provide(user(), remind);
    struct Case {
        const char *reply, *events;
    };
    // Ten of ten free spins left means that none was played, so the feature starts anew from the
    // base board. Four of ten restores the free board. With a bonus game as well, the free board
    // is not restored, even at four of ten.
    for (const Case& c : {
             Case{R"({"free_game":{"free_spins":10,"free_spin_total":10}})", "RECONNECT.FIRST_FREE_SPIN "},
             Case{R"({"free_game":{"free_spins":4,"free_spin_total":10}})",
                  "free! from_base_again RECONNECT.FREE_SPIN "},
             Case{R"({"bonus_game":{"bonus_id":1}})", "RECONNECT.SET_BEHAVIOR_STEP RECONNECT.BONUS_GAME "},
             Case{R"({"free_game":{"free_spins":4,"free_spin_total":10},"bonus_game":{"bonus_id":1}})",
                  "RECONNECT.FIRST_FREE_SPIN RECONNECT.SET_BEHAVIOR_STEP RECONNECT.BONUS_GAME "},
         }) {
        // Clears the data of the case before, whose features would otherwise count again.
        data().loadNewTheme(12002, false, "small");
        EXPECT_EQ(enter(c.reply), "ON_ENTER_THEME ENTER_THEME_PROCESS.DISABLE_THEME_BUTTONS fit init base! "
                                  "RECONNECT.INIT_RECONNECT_VIEW " +
                                      std::string(c.events) + "FINISH_ENTER_THEME_RECONNECT ");
        EXPECT_TRUE(data().isSpinOrFeatureState());
    }
    tell(Events::BOARD_FLOW::RETURN);
    // The base board was left at "freespin_start", which is 3, so it goes on with step 4.
    EXPECT_EQ(take(), "base! from_base step4 ");
}

TEST_F(VisitTest, boardsGoOnAfterTheStepAtWhichTheyWereLeft)
{
    enter();
    auto& modules = theme().getModuleManager();
    EXPECT_FALSE(modules.returnToStackedBoard());
    tell(Events::BOARD_FLOW::JUMP, {{"from_behavior", "freespin_start"}});
    // The same jump again shows the free board once more but must not remember the base board a
    // second time.
    tell(Events::BOARD_FLOW::JUMP, {{"from_board", "base"}, {"from_behavior", "freespin_start"}});
    EXPECT_EQ(take(), "free! from_base free! from_base ");
    EXPECT_TRUE(modules.returnToStackedBoard());
    EXPECT_EQ(take(), "base! from_free step4 ");
    EXPECT_FALSE(modules.returnToStackedBoard()) << "a board is never remembered twice in a row";
}

TEST_F(VisitTest, aStepThatJumpsAtOnceIsRemembered)
{
    enter();
    auto* steps = dynamic_cast<VisitSteps*>(theme().getThemeModule("base_steps"));
    // The next step will be 3, the one that jumps.
    steps->step = 2;
    tell(Events::BOARD_FLOW::JUMP);
    take();
    tell(Events::BOARD_FLOW::RETURN);
    // Returning runs step 3, which jumps away again before the return is over. The old entry must
    // be off the stack by then, or the new one would be lost with it.
    EXPECT_EQ(take(), "base! from_free step3 free! from_base ");
    tell(Events::BOARD_FLOW::RETURN);
    EXPECT_EQ(take(), "base! from_free step4 ");
}

TEST_F(VisitTest, aJumpToNowhereChangesNothing)
{
    enter();
    // No board has this type. The jump has to be refused before anything is remembered, or the
    // return below would find a board.
    tell(Events::BOARD_FLOW::JUMP, {{"to_board", "respin"}});
    EXPECT_EQ(take(), "");
    EXPECT_EQ(theme().getModuleManager().activeBoardType(), "base");
    EXPECT_FALSE(theme().getModuleManager().returnToStackedBoard());
}

TEST_F(VisitTest, canBeLeftWithoutAFooterAndFromWithin)
{
    theme().onEnter(Value::table());
    take();
    tell(Events::ON_OUT_OF_COINS);
    EXPECT_EQ(take(), "leaver destroyed left ") << "the latest module ends first";
    step(0.1);
    EXPECT_EQ(sent("out_of_theme"), 1);
    // A second exit finds the modules already destroyed and tells nobody.
    theme().onExit();
    EXPECT_EQ(take(), "");
}

TEST_F(VisitTest, numbersItsSpins)
{
    enter();
    user().setCoins(1000000);
    spin(Value::table());
    spin(Value::table());
    EXPECT_EQ(take(), "ON_SPIN_RESULT ON_SPIN_RESULT ");
    std::string ids;
    for (const Value& message : network.sent)
        if (message[1].text() == "batch_spin") ids += message[2]["request_id"].toText();
    // The ids 1 and 2 written one after the other, not the number twelve.
    EXPECT_EQ(ids, "12");
}

TEST_F(VisitTest, aGrantedSpinNeedsNoServer)
{
    enter();
    // The result comes with the event itself, so no request is sent. It is still told with a
    // delay, as after a real answer.
    tell(Events::START_SPIN, {{"ooc_spin_res", {{"base_win", 70}}}});
    EXPECT_EQ(take(), "") << "not before the reels move";
    step(0.2);
    EXPECT_EQ(take(), "ON_SPIN_RESULT ");
    EXPECT_EQ(data().getTotalWin(), 70);
    EXPECT_EQ(sent("batch_spin"), 0);
}

TEST_F(VisitTest, aRefusedSpinCostsNothing)
{
    enter();
    user().setCoins(150000);
    spin({{"out_of_coins", 1}});
    EXPECT_EQ(take(), "ON_SPIN_REFUSED ");
    // The stake is back in full after the server's refusal.
    EXPECT_EQ(user().getCoins(), 150000);

    // Text stands where a list is expected, so the reply holds no result. It is laid by hand
    // because spin() would wrap it in a list.
    server.lay("batch_spin", {{"list", std::string_view("\0", 1)}});
    data().checkCoinsCanSpin();
    tell(Events::START_SPIN);
    step(0.1);
    EXPECT_EQ(take(), "ON_SPIN_REFUSED ") << "a reply without a result";

    int quits = 0;
    EventCenter::registerEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME, "test",
                               [&quits](const Value&) { ++quits; });
    // An error is neither a result nor a refusal to the modules; what it does is allow the player
    // to quit.
    spin({{"cs_error", 1}});
    EXPECT_EQ(take(), "");
    EXPECT_EQ(quits, 1);
}

TEST_F(VisitTest, aBonusGameEndsWhenItsCoinsAreCollected)
{
    enter(R"({"bonus_game":{"bonus_id":1}})");
    std::string called;
    Value callback = Value::function([&called](const Value& reply) {
        called += reply["type"].toText();
        return Value();
    });
    tell(Events::BEHAVIOR_STEP::COLLECT_COINS, {{"collect_type", 1}, {"callback", callback}});
    network.push("collect_coins", {{"type", 1}});
    step(0.1);
    network.push("collect_coins", {{"type", 1}});
    step(0.1);
    // The second message of the same type finds no waiting callback; otherwise this would read
    // "11".
    EXPECT_EQ(called, "1");
    EXPECT_FALSE(data().getBonusGameState());
}

} // namespace
