/*
 * Tests the sidebar itself: how its window is measured, how it scrolls, opens and closes, and how
 * it moves between lobby, theme and dialog. The geometry tests compute on plain lists of heights,
 * while the others run the lobby from the Sidebar fixture and send it taps and steps of time.
 * Requests queued for icons are checked through the order noted in TestIcon::played and the name
 * of the sidebar's state. Several tests let an icon, a listener or a dialog drop out halfway and
 * expect the sidebar to reach a settled state all the same.
 */
#include "tests/sidebar/Sidebar.h"

#include "engine/core/Log.h"
#include "engine/scene/Stage.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Systems/ActivitySidebar/SidebarTestHooks.h"
#include "src/UI/UICommonButton.h"

namespace {

using enum SidebarAction;

TEST(SidebarGeometry, sizesTheWindowForTheLimit)
{
    struct Case {
        SidebarGeometry list;
        float window, whole;
        bool scrolls;
    };
    // The expected whole heights equal the icons plus 14 for each and 8 once: 10 * (106 + 14) + 8
    // = 1208, and 106 + 133 + 2 * 14 + 8 = 275. A list scrolls where the whole is larger than the
    // window, so the three icons in the theme scroll although their limit is four.
    for (const auto& [list, window, whole, scrolls] :
         {Case{{std::vector<float>(10, 106), 8}, 968, 1208, true},
          Case{{std::vector<float>(9, 133), 8}, 1052, 1331, true},
          Case{{{106, 133, 106}, 4, true}, 368, 395, true}, Case{{{106, 133}, 8}, 275, 275, false}}) {
        EXPECT_EQ(list.top_y(), window);
        EXPECT_EQ(list.bottom_y(), whole);
        EXPECT_EQ(list.scrolls(), scrolls) << window;
    }
}

/// Icons are of different heights, and at most four of them have room.
TEST(SidebarGeometry, hasWholeSlotsAtBothEndsWhereNotAllHaveRoom)
{
    SidebarGeometry list{{106, 140, 106, 106, 133, 106, 140, 133, 140}, 3, true};
    EXPECT_EQ(list.countThatFits(530), 3);
    list.window = list.windowFor(530);
    // Exactly the first four slots: 106 + 140 + 106 + 106 = 458, plus 4 * 14 and 8, is 522.
    EXPECT_EQ(list.window, 522);
    EXPECT_EQ(list.getBottomIndex(list.top_y()), 4);
    // The last three slots need 140 + 133 + 140 + 3 * 14 + 8 = 463. With the 106 above them it
    // would be 583, more than 522, so slot 7 is the first whole one.
    EXPECT_EQ(list.getTopIndex(list.bottom_y()), 7);
}

TEST(SidebarGeometry, hidesWhatFollowsASlotThatIsTallerThanTheWindow)
{
    SidebarGeometry list{{133, 106, 106}, 1, true};
    EXPECT_EQ(list.getTopIndex(list.top_y()), 1);
    // Slots count from 1. The first is reported as the only one in view, so the range does not
    // become empty.
    EXPECT_EQ(list.getBottomIndex(list.top_y()), 1);
}

TEST_F(Sidebar, scrollsByFingerAndArrowsAndStaysThroughAKeepalive)
{
    showIcons(25);
    SidebarColumn& column = view().column();
    int inView = column.getBottomIndex();
    // The drag begins on an icon's button but must count as scrolling, not as a tap on that icon.
    play({"drag icon_t4.root.enter_btn 0 245", "step 6"});
    EXPECT_EQ(icon(4).taps, 0);
    EXPECT_EQ(column.getTopIndex(), 3);
    play({"tap top_btn", "step 0.5", "tap top_btn", "step 0.5", "tap bottom_btn", "step 0.5",
          "tap icon_t4.root.enter_btn"});
    // The two taps upwards undo the drag, so the one tap downwards ends a single slot below the
    // view at the start.
    EXPECT_EQ(column.getBottomIndex(), inView + 1);
    EXPECT_EQ(icon(4).taps, 1);

    icon(25).red = 3;
    icon(25).updateBaseRedPoint();
    // Icon 25 lies below the window, so its red point is shown on the lower arrow, and its
    // position is reported as that of the arrow.
    EXPECT_FALSE(scenario.need("bottom_btn.red_node").children().empty());
    EXPECT_TRUE(scenario.need("top_btn.red_node").children().empty());
    EXPECT_NEAR(icon(25).getSideBarPos()->y, scenario.need("bottom_btn").worldCenter().y, 1);
}

TEST_F(Sidebar, sharesTheLobbyWithThePosterOnEveryScreen)
{
    showIcons(25);
    auto posterWidth = [this] { return scenario.need("theme_12002").width(); };
    for (const char* size : {"size 720 960", "size 720 1600"}) {
        play({size, "step 0.5"});
        EXPECT_GE(scenario.need("icons_node.bg").toWorld({}).y, 120) << size;
        float narrow = posterWidth();
        play({"tap change_btn", "step 0.5"});
        // The first tap closes the sidebar and gives its room to the poster; the second takes back
        // exactly the same width.
        EXPECT_GT(posterWidth(), narrow);
        play({"tap change_btn", "step 0.5"});
        EXPECT_EQ(posterWidth(), narrow);
    }
    // A prize opens the closed sidebar. Lifted for its flight or not, the poster has the room that it leaves.
    float narrow = posterWidth();
    play({"tap change_btn", "step 0.5"});
    float wide = posterWidth();
    queue(FromChallenge, 2);
    play({"step 0.5"});
    EXPECT_EQ(posterWidth(), narrow);
    // Holding this handle keeps the sidebar up: after two seconds it is still visible, and it
    // closes only once the handle is released.
    auto flight = view().lift(sidebar().getFlyLayer(), 0, false);
    play({"step 2"});
    EXPECT_EQ(state(), "visible");
    flight = nullptr;
    play({"step 0.5"});
    EXPECT_EQ(state(), "hidden");
    EXPECT_EQ(posterWidth(), wide);
}

TEST_F(Sidebar, isTheLobbysAgainAfterATheme)
{
    showIcons(8);
    // Taken before the visit, so the last check compares with the place the sidebar had in the
    // lobby.
    Vec2 place = view().position();
    enterTheme();
    EXPECT_TRUE(view().column().geometry().inTheme);
    play({"back", "until 10 shown poster", "step 1"});
    EXPECT_FALSE(view().column().geometry().inTheme);
    EXPECT_EQ(view().position(), place);
}

TEST_F(Sidebar, playsTokensThenPrizesWithJumpInsAndOpensOnlyForPrizes)
{
    showIcons(8);
    enterTheme();
    // Closes the sidebar first, so that the prize has something to open.
    play({"tap change_btn", "step 0.5"});
    queue(JumpIn, 8);
    queue(FromChallenge, 2);
    queue(FromReels, 3);
    play({"step 0.5"});
    // The second and third request each brought a check of their own.
    EXPECT_EQ(TestIcon::played, "t3 t8 t2 ");
    EXPECT_EQ(state(), "collecting");
    EXPECT_TRUE(sidebar().checkPassStateByKey("t2"));
    EXPECT_FALSE(sidebar().checkPassStateByKey("t8"));
    play({"step 1"});
    EXPECT_EQ(state(), "hidden");

    // A token alone plays its action while the sidebar stays closed.
    queue(FromReels, 7);
    play({"step 0.5"});
    EXPECT_EQ(state(), "hidden");
    EXPECT_EQ(TestIcon::played, "t3 t8 t2 t7 ");
}

TEST_F(Sidebar, goesOnWhenAnIconFailsOrGoesDuringItsAction)
{
    showIcons(8);
    enterTheme();
    icon(1).fails = true;
    queue(FromReels, 1);
    queue(FromReels, 2);
    queue(JumpIn, 7);
    sidebar().addSidebarAction(FromChallenge, "no_icon");
    int before = errors::count();
    // Ten frames are a sixth of a second, too short for the one second that the action of t2
    // takes, so the icon is removed before the action could end.
    for (int frame = 0; frame < 10; ++frame) scenario.client().frame(1 / 60.0);
    // Only the broken icon adds an error; the request for the key without an icon adds none.
    EXPECT_EQ(errors::count(), before + 1);
    shown.erase(2);
    showIcons(0);
    play({"step 3"});
    EXPECT_EQ(state(), "visible");
    EXPECT_TRUE(sidebar().getSidebarActionList().empty());
    EXPECT_NE(TestIcon::played.find("t7"), std::string::npos);
}

TEST_F(Sidebar, comesBackFromADialogThatClosesDuringTheHighlight)
{
    showIcons(8);
    enterTheme();
    // Remembered before the highlight, because the sidebar has to return to this parent when the
    // dialog closes.
    Node* home = view().parent();
    view().onAutoShow();
    popups().popupDialogDirectly("exit");
    play({"step 1"});
    sidebar().setHighLight(*popups().getDialogByKey("exit"), {"t8"});
    play({"step 5", "expect shown icon_t8"});
    EXPECT_EQ(state(), "highlight");
    EXPECT_TRUE(view().column().isInView(8));
    play({"back", "until 2 popup none", "step 0.5"});
    EXPECT_EQ(view().parent(), home);
    play({"tap icon_t8.root.enter_btn"});
    EXPECT_EQ(icon(8).taps, 1);
}

TEST_F(Sidebar, keepsAHighlightedIconInViewThroughAKeepaliveAndFitsTheScreenAfterwards)
{
    showIcons(25);
    popups().popupDialogDirectly("exit");
    play({"step 1"});
    sidebar().setHighLight(*popups().getDialogByKey("exit"), {"t20"});
    // Pushes the same update once more while the highlight lasts; the column must not jump back to
    // its top.
    showIcons(25);
    EXPECT_TRUE(view().column().isInView(20));
    // The size changes while the dialog is open, so the sidebar has to take its place from the new
    // height when it returns.
    play({"size 720 960", "step 0.5", "back", "until 2 popup none", "step 0.5"});
    EXPECT_EQ(view().y(), view().parent()->height());
}

TEST_F(Sidebar, slidesAlthoughAnIconOrAListenerFails)
{
    showIcons(2);
    view().hideSidebar();
    play({"step 0.5"});
    // Set only after the sidebar was hidden, so the exception comes from onSidebarShowed as it
    // opens. The listener below throws during the same opening.
    icon(1).fails = true;
    EventCenter::registerObjectEvent(
        EVENTNAMES::SIDEBAR::ON_SHOW_SIDERBAR,
        [](const Value&) { throw std::runtime_error("a broken listener"); }, icon(2));
    view().showSidebar();
    for (int frame = 0; frame < 10; ++frame) scenario.client().frame(1 / 60.0);
    EXPECT_EQ(state(), "visible");
}

TEST_F(Sidebar, hasToolsForDevelopers)
{
    showIcons(2);
    SidebarTestHooks::addTestTouchList(view());
    play({"tap test_image_share"});
    EXPECT_EQ(SdkSimulator::of(Sdk::Kind::Sharing).count("shareImage"), 1);
    // The second call comes while the first test may still run, and the stop is asked for twice as
    // well; the caption must end on one locked state.
    for (int loops = 0; loops < 2; ++loops) SidebarTestHooks::testPressure(view());
    SidebarTestHooks::stopPressureTest(view());
    play({"step 0.35"});
    SidebarTestHooks::stopPressureTest(view());
    play({"step 0.2"});
    EXPECT_EQ(view().need<UICommonButton>("test").caption().text(), "locked to hidden");
}

TEST_F(Sidebar, keepsANewMarkUntilTheFeatureWasOpened)
{
    showIcons(2);
    sidebar().sendSidebarPopUpInfo("t1");
    // What is sent is the row's flag, flag1, not the key t1. After the restart t2 still has its
    // mark and t1 has lost it.
    play({R"(until 1 sent set_pop_up_new_info {"name":"flag1","type":"s1","num":1})", "step 1", "quit",
          "start", "until 10 shown later_btn", "step 1", "tap later_btn",
          "until 5 shown icon_t2.root.newly_opened", "expect gone icon_t1.root.newly_opened"});
}

TEST_F(Sidebar, seesAnIconOffAndCloses)
{
    showIcons(3);
    shown.erase(2);
    // The event names the icon that goes. The icon stays for half a second more, has gone by two
    // seconds, and the sidebar closes after it.
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::SIDEBAR_ICON_DISAPPEAR, {{"key", "t2"}});
    play({"step 0.5", "expect shown icon_t2", "step 1.5", "expect gone icon_t2"});
    EXPECT_EQ(state(), "hidden");
}

TEST(SidebarIcon, tellsATasksProgressAtEvenSteps)
{
    using Steps = std::vector<double>;
    // Where a target is cut into quarters, they are rounded down: 10 gives 2.5, 5 and 7.5, so 2, 5
    // and 7. Others go in fixed steps, such as 3 and 6 for 9, or every 50 for 300. The target
    // itself is not a step, so a target of 1 can have none.
    for (const auto& [target, type, steps] : {std::tuple(100.0, 1, Steps{25, 50, 75}),
                                              {300, 1, {50, 100, 150, 200, 250}},
                                              {7, 1, {0, 3}},
                                              {1, 2, {}},
                                              {5, 4, {3}},
                                              {9, 4, {3, 6}},
                                              {10, 7, {2, 5, 7}},
                                              {8e12, 8, {2e12, 4e12, 6e12}}})
        EXPECT_EQ(BaseTipItem::getTaskBubblesConfig(target, type), steps) << target << " " << type;
}

} // namespace
