/*
 * Exercises what all events inherit, through one invented event whose controller lives in the
 * fixture. A test switches the event on with run(), opens dialogs or builds switches, and lets
 * scenario time pass with play(); the controller, the hub and the popup queue then react as they
 * would to a real keepalive. Run state, guide bits and local marks are held by that one
 * controller, so the steps within a test build on each other. The layout helpers at the end need
 * no player and are tested on bare nodes.
 */
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "src/Model/libMM.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Purchase.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/ActivityBase/SwitchButtonComponent.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "tests/activity/Events.h"

namespace {

struct BeerEvent : BaseActController {
    BeerEvent()
        : BaseActController({.name = "beer_pass",
                             .guideType = "bbb",
                             .guideMaxStep = 4,
                             .linkedGuideSteps = {{4, 2}},
                             .switchCacheTag = "beer_switch"})
    {
    }
    // Called when a new run is recognised; the count lets a test tell a new run from a repeated
    // keepalive.
    void clearCustomCacheData() override { ++newRuns; }
    int newRuns = 0;
};

struct EventKit : Events {
    static constexpr int kId = 5004803;

    // Builds the node tree by the names that the switch component looks up. The children must be
    // in place before initUI(), which finds them and sets the bar to the event's present state.
    Node& addSwitch(float x)
    {
        auto child = [](Node& parent, const char* name) -> Node& {
            Node& node = parent.add(std::make_shared<Node>());
            node.setName(name);
            return node;
        };
        Node& root = child(*Stage::shared().scene(), x < 200 ? "left" : "right");
        root.setPosition(x, 700);
        root.setZ(5);
        Node &back = child(root, "Node_Bg"), &slider = child(root, "Node_Slide");
        // The bar starts on the right, at 30, so a switch that is off has to move it to -30 to
        // pass the tests.
        slider.setPosition(30, 0);
        for (const char* name : {"switch_btn_on_bg", "switch_btn_off_bg"}) child(back, name);
        for (const char* name : {"switch_btn_on_bar", "switch_btn_off_bar"}) child(slider, name);
        Button& button = root.add(std::make_shared<Button>());
        button.setName("Button_Switch");
        button.setSize({100, 50});
        root.attach(std::make_shared<SwitchButtonComponent>(event)).initUI();
        return root;
    }

    // A member of the derived fixture, so it is constructed after the base has brought the player
    // to the lobby and destroyed before the scenario ends.
    BeerEvent event;
};

TEST_F(EventKit, aDialogCountsDownAndClosesWhenTheTimeIsOver)
{
    // 360,003 seconds are 100 hours and 3 seconds, so the label reaches 100:00:00 within the five
    // seconds allowed. Hours are not folded into days.
    run({{kId, {{"end_time", now() + 360'003}}}});
    int closed = 0;
    event.openPromoDialog({{"process_type", 1}}, [&](const Value&) { ++closed; });
    play({"until 5 text time_label \"100:00:00\""});
    EXPECT_NEAR(static_cast<double>(libMM::getIntegerForKey("login_handle_5004803")), now(), 5);

    // The same event is now told to end in one second, and the open dialog must follow the new
    // time rather than the one it was opened with.
    run({{kId, {{"end_time", now() + 1}}}});
    play({"until 3 popup none", "step 1"});
    EXPECT_EQ(closed, 1);

    // The time is already over here. No dialog may stay, yet the callback must still run, or
    // whoever waits for it would wait for ever.
    event.openPromoDialog({}, [&](const Value&) { ++closed; });
    play({"step 0.1", "expect popup none"});
    EXPECT_EQ(closed, 2);
    event.openPromoDialog({{"ignore_left_time", true}});
    play({"step 3", "expect popup beer_pass_popup"});
}

TEST_F(EventKit, achievementsWaitFromTheFirstQueuedDialogToTheLast)
{
    bool areWaiting = false;
    Ports::Achievements::switchToManualMode.provide(event, [&] { areWaiting = true; });
    Ports::Achievements::switchToAutoMode.provide(event, [&](auto&, auto&) { return areWaiting = false; });
    run({{kId}});
    event.openPromoDialog();
    event.openMainDialog();
    // The dialogs appear in the order they were queued. Achievements must still wait between the
    // first and the second, and are released only after the second has gone.
    for (std::string key : {"beer_pass_popup", "beer_pass"}) {
        play({"until 2 popup " + key, "step 1"});
        EXPECT_TRUE(areWaiting) << key;
        play({"back"});
    }
    play({"step 1"});
    EXPECT_FALSE(areWaiting);
}

TEST_F(EventKit, aPageOfTheEventsCenterNeverClosesAlone)
{
    run({{kId}});
    auto &closes = record(EVENTNAMES::ACTIVITY_CENTER::CLOSE),
         &refreshes = record(EVENTNAMES::ACTIVITY_CENTER::REFRESH);
    auto page = hub().createObject<ActivityBaseDialogCreator>("beer_pass", "ActivityDialog");
    page->showInActivityCenter(*Stage::shared().scene());
    page->hide();
    page->close();
    // hide() and close() together give one refresh and one close of the center. The end of the
    // event, below, may add only a refresh.
    EXPECT_EQ(refreshes.size(), 1u);
    EXPECT_EQ(closes.size(), 1u);
    run({});
    play({"step 0.5"});
    EXPECT_EQ(refreshes.size(), 2u) << "the center loses this tab, and the player may be reading another";
    EXPECT_EQ(closes.size(), 1u);
    EXPECT_TRUE(page->isRunning());
}

TEST_F(EventKit, afterAPurchaseWaitingPopupsComeOnlyWhenItsRewardsWereShown)
{
    struct Offer : ActivityBaseDialogCreator {
        // The using declaration makes the inherited method callable from the test.
        Offer() : ActivityBaseDialogCreator("beer_pass", "", {}) {}
        using ActivityBaseDialogCreator::delegateCallbackToPurchaseQueue;
    };
    run({{kId}});
    Once<> rewardsShown;
    Ports::Purchase::isProcessingSuccess.provide(event, [] { return true; });
    // Keeps the continuation instead of calling it, so the test decides when the rewards count as
    // shown.
    Ports::Purchase::afterSuccess.provide(event, [&](const Once<>& next) { rewardsShown = next; });
    auto offer = std::make_shared<Offer>();
    popups().mergePopupConfig("offer", {.create = [&](auto&, auto&) { return offer; }});
    bool isClosed = false;
    popups().addDialogToPopupTail("offer", {}, [&](const Value&) { isClosed = true; });
    event.openPromoDialog();
    play({"until 1 popup offer"});

    // The callback has to be handed over before close(), which would otherwise end it at once and
    // let the next popup in the queue come up over the rewards.
    offer->delegateCallbackToPurchaseQueue();
    offer->close();
    play({"step 2", "expect popup none"});
    EXPECT_FALSE(isClosed);
    rewardsShown();
    EXPECT_TRUE(isClosed);
    play({"until 1 popup beer_pass_popup"});
}

TEST_F(EventKit, guideStepsAreBitsThatCountOnceTheServerHasAnswered)
{
    // Step n is bit n - 1: the value 4 is binary 100, so step 3 is done and step 2 is not. Step 5
    // lies beyond guideMaxStep and has no answer at all.
    run({{kId, {}, {{"guide_once", 4}}}});
    EXPECT_EQ(event.getUserGuide(3), true);
    EXPECT_EQ(event.getUserGuide(2), false);
    EXPECT_EQ(event.getUserGuide(5), std::nullopt);
    // Each request carries the bits gathered so far, although no answer has come: 4, then 4 + 1 =
    // 5, 5 + 2 = 7 and 7 + 8 = 15. Step 5 adds nothing, and 4 is sent again.
    for (auto [step, bits] : {std::pair{5, 4}, {1, 5}, {2, 7}, {4, 15}}) {
        play({"silence set_activity_guide"});
        event.setUserGuide(step);
        play({"step 0.2", R"(expect sent set_activity_guide {"gtype":"bbb","step":"s1","screen":)" +
                              std::to_string(bits) + "}"});
    }
    // An answer for another guide type leaves the remote value at 4; only one under the event's
    // own type, bbb, is taken over.
    hear("set_activity_guide", {{"cc", {{"s1", 1}}}});
    EXPECT_EQ(event.getUserGuideRemoteValue(), 4);
    hear("set_activity_guide", {{"bbb", {{"s1", 7}}}});
    EXPECT_EQ(event.getUserGuide(2), true);
}

TEST_F(EventKit, localMarksAreClearedOnceForEachRun)
{
    // A run is known by its end time. The second keepalive repeats 1000, so the switch stays on;
    // 2000 is a new run and turns it off.
    for (auto [end, runs, isNew] : {std::tuple{1000, 1, true}, {1000, 1, false}, {2000, 2, true}}) {
        libMM::setIntegerForKey("beer_switch", 1);
        run({{kId, {{"end_time", end}}}});
        EXPECT_EQ(event.newRuns, runs);
        EXPECT_EQ(event.isSwitchOn(), !isNew) << "a spin would cost more than the player has agreed to";
    }
    // A keepalive without the event is not a run, so the count stays at 2 until the event returns
    // with another end time.
    run({});
    EXPECT_EQ(event.newRuns, 2);
    hear("reconnect", programme({{kId}}));
    EXPECT_EQ(event.newRuns, 3);
}

TEST_F(EventKit, switchesMoveTogetherRestDuringASpinAndTurnOffAtTheEnd)
{
    run({{kId, {}, {{"runs", 1}}, 0}});
    Node &left = addSwitch(100), &right = addSwitch(400);
    EXPECT_EQ(right.need("Node_Slide").x(), -30);
    play({"tap left.Button_Switch"});
    // Tapping the left switch also moves the right one, as both show the state of one event. From
    // this push on neither may be tapped.
    EventCenter::pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, {{"spin_or_feature", true}});
    play({"step 0.5"});
    EXPECT_EQ(right.need("Node_Slide").x(), 30);
    EXPECT_TRUE(hub().getIsAnyExtraCoinRateActivityAvailable());
    EXPECT_FALSE(left.need<Button>("Button_Switch").isTouchable());

    // The extra rate must be gone as soon as the event is, while the bar is given time to slide
    // back.
    run({});
    EXPECT_FALSE(hub().getIsAnyExtraCoinRateActivityAvailable());
    play({"step 1.5"});
    EXPECT_EQ(left.need("Node_Slide").x(), -30);
    EXPECT_FALSE(event.isSwitchOn());
}

TEST_F(EventKit, aSwitchThatAppearsDuringASpinWaitsForItsEnd)
{
    play({"coins 1000000000000", "visit 1", "until 10 shown spin_btn", "step 2",
          R"(answer batch_spin {"list":[{"base_win":0,"free_game":null,"bonus_game":null}]})", "tap spin_btn",
          "until 2 sent batch_spin"});
    // The spin has already been sent when this switch is built, so it must find out by itself that
    // one is under way instead of relying on the push that announced it.
    auto& button = addSwitch(100).need<Button>("Button_Switch");
    EXPECT_FALSE(button.isTouchable());
    play({"step 10"});
    EXPECT_TRUE(button.isTouchable());
}

TEST(EventLayout, shrinkingAndMovingCanStartFromTheNodesOwnScale)
{
    auto root = std::make_shared<Node>(), other = std::make_shared<Node>();
    Node& child = root->add(std::make_shared<Node>());
    child.setSize({600, 10});
    root->setScale(0.5f);
    // The child's own width of 600 fits into 800, so the scale stays. A limit of 300 halves it,
    // from 0.5 to 0.25: the limit is set against the unscaled width and the result multiplied into
    // the scale the root already has.
    EventLayout::shrinkRootContent(*root, 800);
    EXPECT_FLOAT_EQ(root->scale().x, 0.5f);
    EventLayout::shrinkRootContent(*root, 300);
    EXPECT_FLOAT_EQ(root->scale().x, 0.25f);
    child.setPosition(100, 0);
    // The child stays where it was seen, at 100 * 0.25 = 25, but takes the scale 2 without the old
    // parent's 0.25.
    EventLayout::changeParentKeepingOwnScale(child, *other, 2);
    EXPECT_FLOAT_EQ(child.x(), 25);
    EXPECT_FLOAT_EQ(child.scale().x, 2);
}

TEST(EventLayout, aRowIsAlignedAndShrinksOnlyWhenTooWide)
{
    struct Case {
        float maxWidth;
        int align;
        float first, scale;
    };
    // Two nodes of 100 with a gap of 20 make 220. Centred, the first lies at -110 + 50 = -60;
    // aligned left in 440, at -220 + 50 = -170. A limit of 110 scales the root by 110 / 220 = 0.5
    // and leaves the children's positions as they are.
    for (const Case& c : {Case{440, 0, -60, 1}, {440, -1, -170, 1}, {110, 0, -60, 0.5}}) {
        auto root = std::make_shared<Node>();
        for (int i = 0; i < 2; ++i) root->add(std::make_shared<Node>()).setSize({100, 10});
        EventLayout::adaptRootContent(*root, c.maxWidth, 20, c.align);
        EXPECT_EQ(root->children()[0]->x(), c.first);
        EXPECT_EQ(root->children()[1]->x(), c.first + 120);
        EXPECT_EQ(root->scale().x, c.scale);
    }
}

} // namespace
