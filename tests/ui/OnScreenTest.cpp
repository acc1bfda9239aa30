/*
 * Checks who may appear next when celebrations, dialogs, bars and bubbles compete for the screen.
 * Waiting callbacks and created dialogs write their names into one string, so its order is the
 * order of the turns. Time moves only by frames, and what holds a turn is let go step by step
 * between the checks. The last test checks when a dialog counts as asked for by the player.
 */
#include "src/UI/Popup/OnScreen.h"
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "src/UI/Popup/PopupController.h"

#include <gtest/gtest.h>

namespace {

struct Turns : testing::Test {
    Turns() : client({Files::temporaryFolder("turns"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        Stage::shared().runScene(std::make_shared<Scene>("scene"));
        scene = Stage::shared().scene();
        PopupEntry entry;
        entry.create = [this](const std::string& key, const Value&) {
            came += key + " ";
            return std::make_shared<CreatorNode>("", key);
        };
        for (const char* key : {"dialog", "second"})
            PopupController::getInstance().mergePopupConfig(key, entry);
    }
    void pass(double seconds)
    {
        // The millisecond taken off keeps rounding errors in the summed sixtieths from adding a
        // frame: one second is 60 frames, not 61.
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }
    Once<> note(const std::string& name)
    {
        return [this, name] { came += name + " "; };
    }

    Client client;
    Scene* scene;
    std::string came;
};

} // namespace

TEST_F(Turns, comeOneAfterTheOtherTheHighestLayerFirst)
{
    Node& celebration = scene->add(std::make_shared<Node>());
    OnScreen::on(Layer::Win, celebration);
    Node &tip = scene->add(std::make_shared<Node>()), &bar = scene->add(std::make_shared<Node>());
    // A hidden node does not hold its layer, so the bar can be registered early and still wait for
    // its own turn. Once its callback shows it, the tip has to wait for it.
    bar.setVisible(false);
    OnScreen::on(Layer::Win, bar);
    OnScreen::await(Layer::Bubble, tip, note("tip"));
    OnScreen::await(Layer::Win, bar, [this, &bar] {
        came += "bar ";
        bar.setVisible(true);
    });
    PopupController::getInstance().addDialogToPopupTail("dialog");
    pass(1);
    EXPECT_EQ(came, "");
    celebration.removeFromParent();
    pass(1);
    EXPECT_EQ(came, "dialog ");
    PopupController::getInstance().getDialogByKey("dialog")->hide();
    pass(1);
    EXPECT_EQ(came, "dialog bar ");
    bar.setVisible(false);
    pass(0.1);
    EXPECT_EQ(came, "dialog bar tip ");
}

TEST_F(Turns, aWindowWaitsOnlyForWhatLiesAboveIt)
{
    // Stands on its layer before the dialog opens and until the test ends, yet does not keep
    // "next" back. `coins` has the same layer but comes after the dialog, and so does.
    OnScreen beneath(Layer::Win);
    PopupController::getInstance().popupDialogDirectly("dialog");
    Node& button = PopupController::getInstance().getDialogByKey("dialog")->add(std::make_shared<Node>());
    std::optional<OnScreen> coins(std::in_place, Layer::Win);
    OnScreen::await(Layer::Dialog, button, note("next"));
    pass(1);
    EXPECT_EQ(came, "dialog ");
    coins.reset();
    pass(0.1);
    EXPECT_EQ(came, "dialog next ");
}

TEST_F(Turns, aDialogIsThePlayersWhenHeHasTappedForItOrOpenedTheOneBeneath)
{
    auto& popups = PopupController::getInstance();
    auto open = [&popups](const char* key) { popups.addDialogToPopupTail(key); };
    auto isAskedFor = [&popups] { return popups.openDialogs().back()->isAskedFor(); };
    Node& button = scene->add(std::make_shared<Node>());
    button.setSize({100, 100});
    button.setTouch(
        {.began = [](const Touch&) { return true; }, .ended = [open](const Touch&) { open("dialog"); }});
    // The dialog is requested inside the handler of this touch, which makes it the player's.
    Stage::shared().touches().begin(1, button.worldCenter());
    Stage::shared().touches().end(1, button.worldCenter());
    pass(1);
    EXPECT_TRUE(isAskedFor());
    // No tap led to this one; it counts as asked for because of the dialog beneath it.
    popups.popupDialogDirectly("second");
    pass(1);
    EXPECT_TRUE(isAskedFor());
    for (const auto& dialog : popups.openDialogs()) dialog->hide();
    pass(1);
    open("dialog");
    pass(1);
    // The same key as at first, but now with neither a tap nor an open dialog beneath.
    EXPECT_FALSE(isAskedFor());
}
