/*
 * Touches buttons with simulated fingers and reads one string in which clicks leave the button's
 * name and touch phases leave a sign. Comparing that string shows which button answered, in what
 * order, and whether a touch ended as a click or was taken back.
 */
#include "engine/widgets/Button.h"
#include "tests/engine/Fingers.h"

namespace {

struct Button_ : Fingers {
    Button& button(Vec2 position, const char* name, Size size = {100, 100})
    {
        Button& made = scene->add(std::make_shared<Button>());
        made.setSize(size);
        made.setPosition(position);
        made.onClick([this, name] { told += name; });
        return made;
    }
    void tellPhases(Button& from)
    {
        // The number of the phase picks the sign, so this text must follow the order of the enum:
        // 0 gives +, 3 gives x.
        from.onTouch([this](Button::Phase phase, const Touch&) { told += "+~-x"[static_cast<int>(phase)]; });
    }
    std::string told;
};

TEST_F(Button_, aClickCountsWhenTheFingerLiftsInside)
{
    tellPhases(button({100, 100}, "a"));
    // The button reaches from 50 to 150: lifting at 140 clicks, lifting at 160 does not, and a
    // touch that begins at 160 never belongs to it.
    drag({100, 100}, {140, 100}, 1);
    EXPECT_EQ(told, "+~-a");
    told.clear();
    drag({100, 100}, {160, 100}, 1);
    EXPECT_EQ(told, "+~x");
    told.clear();
    drag({160, 100}, {100, 100}, 1);
    EXPECT_EQ(told, "");
}

TEST_F(Button_, whatHappensUnderTheFingerTakesTheClickBack)
{
    struct Case {
        const char* what;
        std::function<void(Button&)> change;
    } cases[] = {
        {"disabled", [](Button& b) { b.setEnabled(false); }},
        {"not touchable", [](Button& b) { b.setTouchable(false); }},
        {"hidden with its parent", [](Button& b) { b.parent()->setVisible(false); }},
        {"removed", [](Button& b) { b.removeFromParent(); }},
    };
    for (auto& [what, change] : cases) {
        // An earlier case hides the scene, which is the button's parent, and a hidden one would
        // take no touch.
        scene->setVisible(true);
        // Keeps the button alive through the case that removes it from the scene, as it is still
        // used afterwards.
        auto held = std::static_pointer_cast<Button>(button({100, 100}, "a").shared_from_this());
        tellPhases(*held);
        told.clear();
        touches.begin(0, {100, 100});
        change(*held);
        touches.end(0, {100, 100});
        EXPECT_EQ(told, "+x") << what;
        held->removeFromParent();
    }
}

TEST_F(Button_, letsTouchesThroughOnlyWhenItDoesNotTakeOrSwallowThem)
{
    button({100, 100}, "low");
    Button& high = button({100, 100}, "high");
    tap({100, 100});
    EXPECT_EQ(told, "high");
    told.clear();
    high.setSwallows(false);
    tap({100, 100});
    EXPECT_EQ(told, "highlow");
    told.clear();
    high.setSwallows(true);
    // Disabled, it ignores even a direct click() and lets the tap pass, although it is set to
    // swallow.
    high.setEnabled(false);
    high.click();
    tap({100, 100});
    EXPECT_EQ(told, "low");
}

TEST_F(Button_, aDragAcrossOneThatLetsTouchesThroughIsNoClick)
{
    Button& glass = button({100, 100}, "a");
    glass.setSwallows(false);
    drag({100, 100}, {109, 100});
    EXPECT_EQ(told, "a");
    touches.begin(0, {100, 100});
    // A way of 9 still clicked; 11 is too far, and coming back to the start does not restore the
    // click.
    move({100, 100}, {111, 100});
    move({111, 100}, {100, 100});
    touches.end(0, {100, 100});
    EXPECT_EQ(told, "a");
}

TEST_F(Button_, aSecondFingerNeitherClicksNorReachesWhatLiesBelow)
{
    button({100, 100}, "low");
    button({100, 100}, "high");
    touches.begin(0, {100, 100});
    touches.begin(1, {110, 100});
    touches.end(1, {110, 100});
    EXPECT_EQ(told, "");
    touches.end(0, {100, 100});
    EXPECT_EQ(told, "high");
}

TEST_F(Button_, aClickMayRemoveTheButton)
{
    int sounds = 0;
    // The sound hook belongs to all buttons and refers to a local here, so it has to be reset
    // before the test returns.
    Button::clickSound = [&sounds](Button&) { ++sounds; };
    Button& once = button({100, 100}, "");
    once.onClick([&] { once.removeFromParent(); });
    tap({100, 100});
    tap({100, 100});
    EXPECT_EQ(sounds, 1);
    EXPECT_TRUE(scene->children().empty());
    Button::clickSound = nullptr;
}

} // namespace
