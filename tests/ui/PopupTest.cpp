/*
 * Drives the popup queue and single dialogs through opening, closing, skipping, clearing and
 * changes of scene. Creating a dialog and answering or dropping its callback each add a word to
 * one string, and the tests compare that string to check the order. Frames on a virtual clock move
 * animations and the queue, so a request shows its effect after time has passed. Later tests leave
 * the queue aside and look at how a dialog closes, scales itself to a low window and takes the
 * back key.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Packages.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/Popup/PopupController.h"

#include <gtest/gtest.h>

namespace {

/// Popups "a" to "f" that note when they open and close. "e" needs a package, which comes when it is told to.
struct Popups : testing::Test, Object {
    Popups()
        : client({Files::temporaryFolder("popups"), 720, 1470, true, false}),
          queue(PopupController::getInstance())
    {
        Clock::useVirtual(0);
        newScene();
        for (const char* key : {"a", "b", "c", "d", "e", "f"}) {
            PopupEntry entry;
            entry.create = [this](const std::string& popup, const Value&) {
                events += popup + " ";
                return std::make_shared<CreatorNode>("", popup);
            };
            // The others need no package and can open without a fetch.
            if (*key == 'e') entry.packages = {{"system", "pack"}};
            queue.mergePopupConfig(key, entry);
        }
        // `isHere` stays false in these tests, so "e" must be fetched. The fetch merely keeps its
        // callback in `fetched`, and a test ends the download itself by calling that with true or
        // false.
        Ports::Packages::isHere.provide(packages, [this](const auto&) { return isHere; });
        Ports::Packages::fetch.provide(
            packages, [this](const auto&, const auto&, const Once<bool>& done) { fetched = done; });
    }

    static bool isLoading() { return Stage::shared().overlay().find("loading"); }
    static void newScene() { Stage::shared().runScene(std::make_shared<Scene>("scene")); }
    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }
    Once<Value> note(const std::string& key)
    {
        // The first function runs with the dialog's result, the second when the request goes away
        // without one. Each request should therefore leave one "key=" word, never both.
        return {[this, key](const Value& result) { events += key + "=" + result.text("closed") + " "; },
                [this, key] { events += key + "=dropped "; }};
    }
    /// Closes what the queue shows, and lets the next one open.
    void close(const std::string& key)
    {
        auto dialog = queue.getDialogByKey(key);
        // A failed ASSERT returns from this helper alone, before the null dialog is used; the test
        // itself goes on.
        ASSERT_TRUE(dialog) << key << " is not open";
        dialog->hide();
        pass(0.5);
    }

    // Declared before `client` and thus destroyed after it, so a callback that runs while the
    // client is torn down still has a string to write to.
    std::string events;
    Client client;
    PopupController& queue;
    struct Packages : Object {
    } packages;
    bool isHere = false;
    Once<bool> fetched;
};

TEST_F(Popups, thatAreAskedForWhileTheSceneChangesLeaveNothingInTheNewOne)
{
    // Changing the scene closes "a", whose callback asks for "b" in the middle of the change. "b"
    // is never created, but its owner is still told that it closed.
    queue.popupDialogDirectly("a", {},
                              [this](const Value&) { queue.popupDialogDirectly("b", {}, note("b")); });
    newScene();
    pass(1);
    EXPECT_EQ(events, "a b=closed ");
    EXPECT_TRUE(Stage::shared().scene()->children().empty());
}

TEST_F(Popups, openInOrderAndTellTheirOwners)
{
    queue.addDialogToPopupTail("a", {}, note("a"));
    queue.addDialogToPopupTail("b", {}, note("b"));
    queue.addDialogToPopupTail("e", {}, note("e"));
    queue.addDialogToPopupFront("c", {}, note("c"));
    queue.popupDialogDirectly("d", {}, note("d"));
    // The count takes in waiting requests as well as open dialogs. With "c" put at the front, the
    // order after "d" is c, a, b, e.
    EXPECT_EQ(queue.getDialogCount(), 5);
    pass(0.1);
    EXPECT_EQ(events, "d ") << "c was not asked for by d, and opens over no other";
    close("d");
    EXPECT_EQ(events, "d d=closed c ");

    // Its callback is dropped right here, which is why "b=dropped" stands before "c=bought".
    queue.clearPopupDialog("b");
    // The result given here replaces the "closed" that an owner hears otherwise.
    queue.getDialogByKey("c")->setResult("bought");
    close("c");
    EXPECT_EQ(events, "d d=closed c b=dropped c=bought a ");
    close("a");
    EXPECT_TRUE(isLoading() && queue.isPopupProcessing());
    EXPECT_TRUE(queue.checkPopupListHasAct("e")) << "it waits for its package";
    queue.addDialogToPopupTail("f");
    pass(1);
    EXPECT_EQ(events, "d d=closed c b=dropped c=bought a a=closed ") << "f waits behind e";

    // The callback must wait for the whole queue: closing "e" leaves "f" to come, so it runs only
    // after "f".
    bool hasEnded = false;
    queue.setPopupEndCallback([&] { hasEnded = true; });
    fetched(true);
    pass(0.1);
    EXPECT_FALSE(isLoading());
    close("e");
    EXPECT_FALSE(hasEnded);
    close("f");
    EXPECT_EQ(events, "d d=closed c b=dropped c=bought a a=closed e e=closed f ");
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(queue.checkPopupListHasAct("e"));
    EXPECT_EQ(queue.getDialogCount(), 0);
}

TEST_F(Popups, hiddenWithoutAnimationCloseOnce)
{
    queue.addDialogToPopupTail("a", {}, note("a"));
    queue.addDialogToPopupTail("b");
    pass(0.5);
    // Taken before hiding, because a dialog on its way out can no longer be found by its key.
    Node& dialog = *queue.getDialogByKey("a");
    auto removed = [this] { events += "removed "; };
    EXPECT_EQ(PopupAnimation::hideCPop(dialog, 0.2, removed), 0.2);
    // The first call answers with the time it will take. The second, on a dialog already closing,
    // answers false, and "removed" is still noted just once.
    EXPECT_FALSE(PopupAnimation::hideCPop(dialog, 0, removed));
    EXPECT_FALSE(queue.getDialogByKey("a")) << "a closing dialog is not open";
    pass(0.5);
    EXPECT_EQ(events, "a a=closed removed b ");
}

TEST_F(Popups, thatCannotOpenLetTheFlowGoOn)
{
    PopupEntry entry = *queue.getPopupDialogConfig("e");
    entry.mode = PopupEntry::Mode::WaitCanSkip;
    queue.mergePopupConfig("e", entry);
    // The same entry serves for "none", now without packages and with a creator that gives null.
    // That and an unknown key are both answered with "closed", so their owners do not wait
    // forever.
    entry.packages.clear();
    entry.create = [](const std::string&, const Value&) { return nullptr; };
    queue.mergePopupConfig("none", entry);
    for (const char* key : {"unknown", "none", "e", "e", "a"}) queue.addDialogToPopupTail(key, {}, note(key));
    pass(0.1);
    EXPECT_EQ(events, "unknown=closed none=closed ");
    // A failed fetch does not end the wait: the loading sign stays until the player presses back,
    // which skips both requests for "e".
    fetched(false);
    pass(0.1);
    EXPECT_TRUE(isLoading());
    BackKey::press();
    pass(0.1);
    EXPECT_FALSE(isLoading());
    // The package arrives after the player gave up. It must not bring "e" back over "a".
    fetched(true);
    pass(0.1);
    EXPECT_EQ(events, "unknown=closed none=closed e=closed e=closed a ") << "what was skipped stays away";
}

TEST_F(Popups, goOnWhenTheSceneChangesUnderThem)
{
    queue.addDialogToPopupTail("a", {}, note("a"));
    queue.addDialogToPopupTail("b", {}, note("b"));
    pass(1);
    // Holds the queue, so the scene change closes "a" without opening "b". "b" waits until the
    // state is true again and then runs in the new scene.
    queue.setPopupState(false);
    newScene();
    pass(1);
    EXPECT_EQ(events, "a a=closed ");
    queue.setPopupState(true);
    pass(1);
    EXPECT_EQ(events, "a a=closed b ");
    EXPECT_TRUE(queue.getDialogByKey("b")->isRunning());
}

TEST_F(Popups, standStillBeneathWhatLiesOverThem)
{

    queue.addDialogToPopupTail("a", {}, note("a"));
    pass(1);
    // Two covers lie over everything. Taking one away must not set the dialogs beneath moving,
    // since the other is still there.
    std::optional<OnScreen> advert(std::in_place, Layer::Cover), sheet(std::in_place, Layer::Cover);
    auto closeLater = [this](const char* key) {
        auto& dialog = *queue.getDialogByKey(key);
        // The delay is an action of the dialog itself and stands still with it. That is how the
        // test sees that covered dialogs do not move on.
        dialog.run(sequence(delay(1), call([&dialog] { dialog.hide(); })));
    };
    queue.popupDialogDirectly("b", {}, note("b"));
    for (const char* key : {"a", "b"}) closeLater(key);
    queue.addDialogToPopupTail("c");
    pass(2);
    advert.reset();
    pass(2);
    EXPECT_EQ(events, "a b ");
    queue.getDialogByKey("a")->hide();
    pass(1);
    EXPECT_EQ(events, "a b a=closed ") << "what lies over it may wait for it";
    sheet.reset();
    pass(2);
    // "b" was opened directly, so "c" does not wait for it. With the last cover gone "c" opens
    // first, while "b" still has its one-second delay to run.
    EXPECT_EQ(events, "a b a=closed c b=closed ");
}

TEST_F(Popups, areOverAlsoWhenOnlyAnAdvertLayThere)
{
    std::optional<OnScreen> advert(std::in_place, Layer::Cover);
    // A cover counts like a dialog, so the end callback waits for it although no popup was ever
    // opened.
    ASSERT_EQ(queue.getDialogCount(), 1);
    queue.setPopupEndCallback([this] { events += "over "; });
    pass(1);
    EXPECT_EQ(events, "");
    advert.reset();
    pass(0.1);
    EXPECT_EQ(events, "over ");
}

TEST_F(Popups, clearedAwayTellSo)
{
    queue.addDialogToPopupTail("e", {}, note("e"));
    queue.addDialogToPopupTail("a", {}, note("a"));
    pass(0.1);
    queue.addDialogToPopupTail("b", {}, note("b"));
    queue.savePopupList();
    // Added while the earlier list is set aside. Recovering puts "a" and "b" before it again, and
    // the reset then drops all of them, with the waiting "e" last.
    queue.addDialogToPopupTail("c", {}, note("c"));
    queue.recoverSavedList();
    queue.reset();
    pass(0.1);
    EXPECT_EQ(events, "a=dropped b=dropped c=dropped e=dropped ");
    EXPECT_FALSE(queue.checkPopupListHasAct("e"));
    EXPECT_FALSE(isLoading());
    // An answer that comes after the reset must not open "e"; "d" opens as from an empty queue.
    fetched(true);
    queue.addDialogToPopupTail("d");
    pass(0.1);
    EXPECT_EQ(events, "a=dropped b=dropped c=dropped e=dropped d ");
}

TEST_F(Popups, setAsideComeBackBeforeLaterOnes)
{
    for (const char* key : {"a", "b", "c"}) queue.addDialogToPopupTail(key);
    pass(0.1);
    // Sets aside only what waits. "a" stays open, and closing it opens nothing. Recovered, "b" and
    // "c" go ahead of "d", which was asked for meanwhile.
    queue.savePopupList();
    close("a");
    EXPECT_EQ(events, "a ");
    queue.addDialogToPopupTail("d");
    queue.recoverSavedList();
    pass(0.1);
    for (const char* key : {"b", "c", "d"}) close(key);
    EXPECT_EQ(events, "a b c d ");
}

// Lets a test choose the way of closing, which is otherwise a matter for the dialog's own class.
struct ClosingDialog : CreatorNode {
    using CreatorNode::Closer;
    explicit ClosingDialog(Closer kind) { closer = kind; }
};

TEST_F(Popups, callBackAsTheirCloserSays)
{
    using enum ClosingDialog::Closer;
    // Each text gives the callback, whether the node still had its parent then, and the seconds
    // since hiding. The last kind is never removed, so it tells no "removed".
    const std::pair<ClosingDialog::Closer, const char*> cases[] = {
        {closeDialog, "closed outside 0.3 removed outside 0.3 "},
        {closeDialog2, "closed inside 0.4 removed outside 0.5 "},
        {closeDialogNoRemove, "closed inside 0.4 "}};
    for (const auto& [closer, wanted] : cases) {
        auto dialog = std::make_shared<ClosingDialog>(closer);
        dialog->show();
        pass(1);
        // The 0.03 allows for callbacks that come a frame or two late: anything from 0.28 up to
        // 0.38 seconds prints as 0.3. The node is captured as a bare pointer because a shared one,
        // kept in the dialog's own callback, would keep the dialog alive.
        auto tell = [this, node = dialog.get(), start = Clock::now()](const char* what) {
            events += format("%s %s %.1f ", what, node->parent() ? "inside" : "outside",
                             Clock::now() - start - 0.03);
        };
        dialog->onClosed([tell](const Value&) { tell("closed"); });
        dialog->onRemoved([tell] { tell("removed"); });
        dialog->hide();
        // The second call must add nothing, neither another callback nor a later time.
        dialog->hide();
        pass(1);
        EXPECT_EQ(std::exchange(events, ""), wanted);
        EXPECT_EQ(queue.getDialogCount(), 0);
        // Needed for the kind that stays in the scene. Whatever the removal notes is cleared, so
        // that the next case starts empty.
        dialog->removeFromParent();
        events.clear();
    }
}

TEST_F(Popups, onAPageCloseTheEventsCenterInstead)
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_CENTER::CLOSE, [this](const Value&) { events += "center "; }, packages);
    auto dialog = std::make_shared<CreatorNode>("activities/facebook_new/ui/second_page");
    dialog->showInActivityCenter(*Stage::shared().scene());
    dialog->hide();
    pass(1);
    // On a page, hiding asks the centre to close and leaves the page itself running, out of the
    // queue's count.
    EXPECT_EQ(events, "center ");
    EXPECT_TRUE(dialog->isRunning());
    EXPECT_FALSE(dialog->root().need("default_close").isVisible());
    EXPECT_EQ(queue.getDialogCount(), 0);
}

TEST_F(Popups, shrinkNoMoreThanALowScreenAsks)
{
    Screen::setWindow(720, 960);
    // 1200 in a window of 960 gives 0.8. For 1900 the scale stops at 960 / 1470, about 0.65, where
    // fitting it all would need about 0.51.
    const std::pair<float, float> cases[] = {{900, 1}, {1200, 0.8f}, {1900, 960 / 1470.f}};
    for (auto [height, scale] : cases) {
        auto dialog = std::make_shared<CreatorNode>();
        dialog->node().add(std::make_shared<Node>()).setSize({600, height});
        dialog->node().add(std::make_shared<Node>()).setSize({2000, 4000}); // background
        dialog->show();
        EXPECT_FLOAT_EQ(dialog->scale().x, scale) << height;
    }
    // The window belongs to the whole program, so the usual size has to be put back for later
    // tests.
    Screen::setWindow(720, 1470);
}

TEST_F(Popups, shrinkForWhatComesLater)
{
    Screen::setWindow(720, 960);
    auto dialog = std::make_shared<CreatorNode>();
    auto part = [&dialog](std::shared_ptr<Node> node, Size size, float y) -> Node& {
        dialog->node().add(node).setSize(size);
        node->setPosition(0, y);
        return *node;
    };
    part(std::make_shared<Node>(), {600, 900}, 0);
    // Counted at its full size although its scale is still 0: it reaches 450 + 50 = 500 above the
    // centre, so the scale is 480 / 500 = 0.96.
    part(std::make_shared<Node>(), {600, 100}, 450).setScale(0); // pops in
    dialog->show();
    EXPECT_FLOAT_EQ(dialog->scale().y, 0.96f);
    part(std::make_shared<Node>(), {80, 80}, -900); // a coin on its way
    pass(1);
    EXPECT_FLOAT_EQ(dialog->scale().y, 0.96f);
    // Unlike the coin, a button that comes later has to fit. It reaches 520 + 50 = 570 below the
    // centre, so the scale must end at 480 / 570, about 0.84, or less.
    Node& button = part(std::make_shared<Button>(), {300, 100}, -520);
    float before = dialog->scale().y;
    // `before` is renewed after each round, so every frame is compared with the one before it and
    // may shrink by less than 0.03.
    for (int frame = 0; frame < 60; ++frame, before = dialog->scale().y) {
        pass(1 / 60.0);
        EXPECT_GT(dialog->scale().y, before - 0.03f) << "it jumps";
    }
    // Half the button's height is 50 times the scale; a centre above that keeps its lower edge on
    // the screen.
    EXPECT_GT(button.worldCenter().y, 50 * dialog->scale().y);
    Screen::setWindow(720, 1470);
}

TEST_F(Popups, theTopmostHearsTheBackKey)
{
    queue.popupDialogDirectly("a", {}, note("a"));
    queue.popupDialogDirectly("b", {}, note("b"));
    pass(1);
    EXPECT_TRUE(BackKey::press());
    EXPECT_FALSE(BackKey::press()) << "a second press at once belongs to the first";
    pass(1);
    EXPECT_EQ(events, "a b b=closed ");
    // Once what is left on top is hidden, nobody takes the key and the press is reported as
    // unused.
    Stage::shared().scene()->children().back()->setVisible(false);
    EXPECT_FALSE(BackKey::press());
}

} // namespace
