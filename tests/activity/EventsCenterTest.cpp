/*
 * Checks which tabs the events center lists, how its red points go and come back, and that every
 * way of leaving it ends its callback once. The tests switch events on with a center order, then
 * read the controller's pages directly or open the screen and drive it by taps and pushed events.
 * The page lists belong to a singleton controller and are made anew by updateActivityData(), so
 * they have to be refreshed before they are read without the screen.
 */
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterEvents.h"
#include "src/UI/Popup/OnScreen.h"
#include "tests/activity/Events.h"

namespace {

struct EventsCenter : Events {
    static ActivityCenterController& center() { return ActivityCenterController::getInstance(); }
    // The record is taken by value and completed with the fields that place an event in the
    // center; an event run without them, like kSmash below, is on no page.
    static Event listed(int id, int order, Value record = Value::table())
    {
        record.set("center_order", order);
        record.set("activity_center_second", {{"name", 1}});
        return {id, record};
    }
    // Refreshes the lists first, so the names reflect the last keepalive and the present store.
    // Each name is followed by a space, the last one too, which the expected texts have to
    // include.
    static std::string tabsOf(int page)
    {
        center().updateActivityData();
        std::string names;
        for (const auto& entry : center().entriesOf(page)) names += entry.name + " ";
        return names;
    }
    void open() { play({"tap events_node.events", "until 2 popup activity_center", "step 0.6"}); }
};

constexpr int kChestHunter = 30028, kGems = 30009, kSmash = 30052;

TEST_F(EventsCenter, listsRunningEventsInTheServersOrderAndNoAbsentFeature)
{
    // The orders are given against the sequence of the list, so sorting shows. One event has
    // ended, one id is 77777 and one has no center order; findPage() gives 0 for what is on no
    // page.
    run({listed(kChestHunter, 2),
         listed(kGems, 1),
         listed(30063, 3, {{"end_time", now() - 1}}),
         listed(77777, 4),
         {kSmash}});
    EXPECT_TRUE(tabsOf(1).starts_with("double_blast_gems chest_hunter ")) << tabsOf(1);
    EXPECT_EQ(center().findPage(30063), 0);
    EXPECT_EQ(center().findPage(kSmash), 0);
    EXPECT_EQ(tabsOf(4), "FB NT SF SG DRW ");
    EXPECT_EQ(tabsOf(2).find("coming_slot"), std::string::npos);
}

TEST_F(EventsCenter, keepsTheSpinSpeedPageUntilTheEndOfTheDayOfAChoice)
{
    run({listed(kChestHunter, 1)});
    // The page stays while nothing has been chosen, and on the day of a choice if it has been
    // seen. The same choice unseen, or made a day earlier, removes it.
    for (auto [chosen, seen, isListed] :
         {std::tuple(0.0, 0, true), {now(), 1, true}, {now(), 0, false}, {now() - 86'400, 1, false}}) {
        Store::shared().set("set_speed_of_spin_time", chosen);
        Store::shared().set("has_see_speed_of_spin", seen);
        EXPECT_EQ(tabsOf(2).find("faster_speed_of_spin") != std::string::npos, isListed)
            << chosen << " " << seen;
    }
}

TEST_F(EventsCenter, losesItsRedPointsAsThePlayerSwipesThroughAllTabsAndHasThemAgainTomorrow)
{
    play({"event chest_hunter", "event double_blast_gems", "step 7"});
    open();
    // One is added for the tab that opens first, which has lost its mark by the time the number is
    // read.
    int all = center().getRedPointNumber() + 1, tabs = 0;
    for (int page = 1; page <= ActivityCenterController::kPages; ++page)
        tabs += static_cast<int>(center().entriesOf(page).size());
    EXPECT_LT(all, tabs); // no game waits to be finished
    // The first tab is already open, so tabs - 1 swipes reach the rest. The count may fall faster
    // than the tabs but never lag behind them.
    for (int left = tabs - 1; left > 0; --left) {
        EXPECT_LE(center().getRedPointNumber(), left); // tabs of one package share a mark
        play({"drag activities_list -80 0", "step 0.4"});
    }
    EXPECT_EQ(center().getRedPointNumber(), 0);
    play({"away 86400", "until 30 popup none", "step 10"});
    center().updateActivityData();
    EXPECT_GE(center().getRedPointNumber(), all - 1);
}

TEST_F(EventsCenter, removesTabsAndEndsItsCallbackOnceOnEveryWayOut)
{
    namespace Center = EVENTNAMES::ACTIVITY_CENTER;
    run({listed(kChestHunter, 1), listed(kGems, 2)});
    for (const char* wayOut : {Center::CLOSE, Center::FALSE_CLOSE, Center::TRUE_CLOSE}) {
        int closed = 0;
        popups().addDialogToPopupTail("activity_center", {}, [&](const Value&) { ++closed; });
        play({"step 1"});
        // The size is read once, before the first removal, and each push must take away exactly
        // one tab until the page is empty.
        for (size_t left = center().entriesOf(1).size(); left > 0; --left) {
            EventCenter::pushEvent(Center::REMOVE_CURRENT_PAGE);
            play({"step 2.5"});
            EXPECT_EQ(center().entriesOf(1).size(), left - 1);
        }
        // While closing is forbidden the back key must do nothing. The push without data, below,
        // lifts the ban, and without it the way out under test would be blocked too.
        EventCenter::pushEvent(Center::FORBIDDEN_CLOSE, {{"state", true}});
        play({"back", "step 1", "expect popup activity_center"});
        EventCenter::pushEvent(Center::FORBIDDEN_CLOSE);
        EventCenter::pushEvent(wayOut);
        play({"step 1"});
        EXPECT_EQ(closed, 1) << wayOut;
        EXPECT_FALSE(OnScreen::isTaken(Layer::Dialog)) << wayOut;
        play({"popup exit", "until 1 popup exit", "step 1", "back", "step 1"}); // the queue goes on
        // The center has already gone, so another close must not run its callback a second time.
        EventCenter::pushEvent(Center::TRUE_CLOSE);
        play({"until 1 popup none"});
        EXPECT_EQ(closed, 1) << wayOut;
    }
}

TEST_F(EventsCenter, removesTheTabThatAskedAlsoWhenThePlayerMovesOnOrLeavesMeanwhile)
{
    namespace Center = EVENTNAMES::ACTIVITY_CENTER;
    run({listed(kChestHunter, 1), listed(kGems, 2)});
    open();
    // The removal takes a while. The tabs are enabled again so that the player can move to the
    // second page before it is finished; the tab to go is still the one that asked, and kGems
    // becomes the first of page 1.
    EventCenter::pushEvent(Center::REMOVE_CURRENT_PAGE);
    EventCenter::pushEvent(Center::TOGGLE_BTN_ENABLE, true);
    play({"tap tab_2.toggle_btn", "step 2.5"});
    EXPECT_EQ(center().entriesOf(1).front().act_id, kGems);

    // The lists are made anew, with only the fixed tab, while the screen flies away.
    EventCenter::pushEvent(Center::REMOVE_CURRENT_PAGE);
    play({"step 0.9"});
    // The lists change under a removal that is still under way, and the screen is then left; the
    // pending removal must not take the remaining tab instead.
    run({{kSmash}});
    play({"back", "until 2 popup none", "step 1"});
    EXPECT_EQ(center().entriesOf(1).size(), 1);
}

TEST_F(EventsCenter, keepsTheLobbyFromBeingDrawnUntilItCloses)
{
    // Stands in for the lobby's contents and counts how often the scene really draws it.
    struct Probe : Node {
        void draw(Canvas&, const Transform&, const Paint&) override { ++draws; }
        int draws = 0;
    };
    auto& probe = Stage::shared().scene()->add(std::make_shared<Probe>());
    open();
    // Where nothing can be drawn the count would stay 0 and prove nothing, so the test is skipped
    // rather than passed.
    if (!scenario.client().draw()) GTEST_SKIP() << "this machine cannot draw";
    EXPECT_EQ(probe.draws, 0);
    play({"back", "draw"});
    EXPECT_EQ(probe.draws, 1);
}

} // namespace
