/*
 * Runs widgets and UI helpers in a live scene, with simulated platform services, and checks what
 * they show, call and leave behind. A test starts something, lets time go by with `pass` and looks
 * just before or after the moment when a change is due, so the waits and the expected durations
 * belong together. The device, the user and the picture sheets are shared beyond a single test,
 * which is why tests set them back or measure from the values they found.
 */
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/MirtPlugins/EraserRecorder.h"
#include "src/Model/User.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/ANIMATE.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/BaseWheelExtend.h"
#include "src/UI/Clipboard.h"
#include "src/UI/FlightPath.h"
#include "src/UI/Labels/LabelMaker.h"
#include "src/UI/Labels/NumberFont.h"
#include "src/UI/Preload.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"
#include "src/UI/VideoView.h"
#include "tests/ui/RunningScene.h"

namespace {

using Widgets = RunningScene;

// --- The platform's services ---

TEST_F(Widgets, aCopyIsConfirmedWhereTheSystemDoesNot)
{
    Device::shared().use("android");
    Clipboard::doCopyTextToSystem("code");
    EXPECT_EQ(SdkSimulator::of(Sdk::Kind::System).calls().back().arguments["text"].text(), "code");
    EXPECT_TRUE(scene->children().empty());
    Device::shared().use("ios");
    for (int i = 0; i < 2; ++i) {
        Clipboard::doCopyTextToSystem("code");
        pass(0.7);
    }
    // Set back before the ASSERT, which leaves the test when it fails.
    Device::shared().use("android");
    ASSERT_EQ(scene->children().size(), 1u);
    // It is 1.4 s since the first copy but 0.7 s since the second; the last check comes 1.1 s
    // after the second, when the notice is over.
    EXPECT_TRUE(scene->children()[0]->isVisible()) << "the second copy restarts the second";
    pass(0.4);
    EXPECT_FALSE(scene->children()[0]->isVisible());
}

TEST_F(Widgets, aVideoPlaysOverItsNodeAndLeavesUnlessRetained)
{
    Files::writePath(Files::inHome("packages/intro.mp4"), "film");
    Screen::setWindow(360, 735);
    Node& parent = add({100, 1000});
    auto& player = SdkSimulator::of(Sdk::Kind::Video);
    EXPECT_FALSE(VideoView::playVideo({.fileName = "missing.mp4", .parent = parent}));
    EXPECT_FALSE(VideoView::playVideo({.fileName = "intro.mp4"}));
    for (bool isRetain : {false, true}) {
        // Makes the count of "stop" below belong to this round alone.
        player.forgetCalls();
        int ends = 0;
        auto view =
            VideoView::playVideo({"intro.mp4", parent, {40, 20}, {100, 70}, isRetain, [&] { ++ends; }});
        ASSERT_TRUE(view);
        Value frame = player.calls().back().arguments["frame"];
        EXPECT_NEAR(frame["x"].number(), 80, 0.01);
        EXPECT_NEAR(frame["y"].number(), 190, 0.01);
        pass(0.1);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(view->isRunning(), isRetain);
        EXPECT_EQ(player.count("stop"), isRetain ? 0 : 1);
    }
}

// --- Labels made in code ---

TEST_F(Widgets, labelsFollowTheirFormatAndTheDevicesLanguage)
{
    EXPECT_EQ(NumberFont("sys", {}, {.prev = "$"}).setString(1234567), "$1.23M");
    // `isNormal` writes out all digits and drops the prefix as well.
    EXPECT_EQ(NumberFont("sys", {}, {.prev = "$", .isNormal = true}).setString(1234567), "1234567");
    EXPECT_EQ(NumberFont("sys", 5, {.formatCount = 5}).setString({}), "");

    Label& english = scene->add(LabelMaker::create("sys", "SPIN"));
    english.setName("spin");
    EXPECT_EQ(&LabelMaker::localize(english, 1), &english);
    Device::shared().use(Device::Profile{.name = "android", .platform = "android", .language = "de"});
    EXPECT_EQ(&LabelMaker::localize(english, 3), &english);
    // In German, 3 left the label as it was, but 1 puts another in its place under the same name.
    // `english` is not used after this.
    Label& german = LabelMaker::localize(english, 1);
    Device::shared().use("android");
    EXPECT_EQ(scene->find("spin"), &german);
    EXPECT_EQ(german.text(), "spin_german");
    EXPECT_EQ(german.x(), 10);
}

// --- Flights ---

TEST_F(Widgets, curvesLeadFromOnePlaceToTheOther)
{
    Node& node = add({0, 0});
    node.run(FlightPath::getBezierAction({0, 0}, {300, 0}, 1));
    pass(0.5);
    EXPECT_NEAR(node.y(), 75, 3) << "bows to the left of its way";
    pass(0.6);
    EXPECT_NEAR((node.position() - Vec2{300, 0}).length(), 0, 0.1);

    // The pattern runs 50 points to the right, the real way 100 points down. So (0, 50) is doubled
    // to (0, 100), turned clockwise to (100, 0) and added to the start (100, 100), which gives
    // (200, 100).
    auto curve = FlightPath::getBezierControlPoints({100, 100}, {100, 0}, {{}, {0, 50}, {50, 50}, {50, 0}});
    EXPECT_NEAR((curve.control1 - Vec2{200, 100}).length(), 0, 0.01)
        << "turned by 90 degrees, twice as large";
    EXPECT_NEAR((curve.control2 - Vec2{200, 0}).length(), 0, 0.01);

    auto there = FlightPath::flatArc({0, 0}, {400, 0}), back = FlightPath::flatArc({400, 0}, {0, 0});
    EXPECT_GT(there.control1.y, 0);
    EXPECT_NEAR(back.control1.y, -there.control1.y, 0.01) << "the way back bends to the other side";
    EXPECT_EQ(FlightPath::coinArc({0, 0}, {100, 0}).control2, Vec2(70, 0)) << "short flights are straight";

    // The node still stands at (300, 0) from the first flight; being near 50 at half time shows
    // that the path starts at its own first point.
    node.run(FlightPath::getMoveActions({{0, 0}, {100, 0}}, {.duration = 1}));
    pass(0.5);
    EXPECT_NEAR(node.x(), 50, 2);
    EXPECT_EQ(node.opacity(), 255);
    pass(0.6);
    EXPECT_FALSE(node.isVisible());
}

TEST_F(Widgets, coinsArriveWhenTheFlightSays)
{
    Node& sky = add();
    ANIMATE::Flight flight{.count = 10, .duration = 0.7};
    // The numbers fit a coin every 0.08 s: 10 * 0.08 + 0.7 = 1.5. After 0.5 s seven have started,
    // the last of them at 0.48; after 1.3 s the eight that started by 0.56 have landed and two are
    // left.
    EXPECT_NEAR(ANIMATE::bezierForNewCoins2(sky, {0, 0}, {300, 900}, flight), 1.5, 1e-9);
    pass(0.5);
    EXPECT_EQ(sky.children().size(), 7u);
    pass(0.8);
    EXPECT_EQ(sky.children().size(), 2u);
    pass(0.3);
    EXPECT_TRUE(sky.children().empty());

    // The arrival is known only within a range, so the waits are measured from the returned value:
    // 0.1 s before it and 0.1 s after.
    double arrival = ANIMATE::bezier(sky, {0, 0}, {300, 900}, {.count = 5});
    EXPECT_TRUE(arrival >= 1.3 && arrival <= 2) << arrival;
    pass(arrival - 0.1);
    EXPECT_FALSE(sky.children().empty());
    pass(0.2);
    EXPECT_TRUE(sky.children().empty());
}

// A header that writes down what it is asked to do and returns fixed flight times. A "counts" in
// `told` would mean that the balance shown was raised directly instead of by a flight.
struct NotingHeader : PlayerHeader {
    void setCoins(double) override {}
    void addCoins(double, double) override { told += "counts "; }
    void addChips(double, double) override { told += "counts "; }
    double flyCoins(Vec2 from, Node&) override
    {
        told += "coins " + std::to_string(int(from.x)) + " ";
        return 2;
    }
    double flyChips(Vec2 from, Node&) override
    {
        told += "chips " + std::to_string(int(from.x)) + " ";
        return 3;
    }
    std::string told;
};

TEST_F(Widgets, rewardsFlyToTheHeaderAndAreThePlayersAtOnce)
{
    User& user = User::getInstance();
    double before = user.getCoins(), chips = user.getChips();
    Node& box = add({50, 0});
    Node& coins = box.add(std::make_shared<Node>());
    coins.setName("coins");
    coins.setPosition(30, 0);
    EXPECT_EQ(RewardFlight::commonShowRewards({{"coins", 100}}, box), 0) << "no header, no flight";
    EXPECT_EQ(user.getCoins(), before + 100);

    auto& header = scene->add(std::make_shared<NotingHeader>());
    user.setHeader(Handle<PlayerHeader>(header));
    header.told.clear();
    int chipChanges = 0;
    user.chipChangeListener["test"] = [&chipChanges] { ++chipChanges; };
    // Coins start at the child named "coins", 50 + 30 = 80; there is no child for chips, so they
    // start at the box itself, 50. The result outlasts the longer flight, 3, without being the sum
    // of both.
    EXPECT_EQ(RewardFlight::commonShowRewards({{"coins", 100}, {"chips", 7}}, box), 4);
    EXPECT_EQ(chipChanges, 1);
    EXPECT_EQ(header.told, "coins 80 chips 50 ");
    EXPECT_EQ(user.getCoins(), before + 200);
    EXPECT_EQ(user.getChips(), chips + 7);
    EXPECT_EQ(RewardFlight::flyChipsOnButton(box), 3);
    EXPECT_EQ(user.getChips(), chips + 7) << "the reply brings the new balance";
}

// --- Motions and the common button ---

TEST_F(Widgets, nodesKeepTheirPlaceAndSizeThroughEveryMotion)
{
    Node& node = add({100, 200});
    node.setScale(0.8f);
    int ended = 0;
    ActionTools::scaleHide(node, 0, 0.2, [&] { ++ended; });
    pass(0.1);
    // Begins halfway through the hiding, so the size to return to must be the 0.8 from before it,
    // not the scale of the moment. The callback of the interrupted motion is dropped.
    ActionTools::scaleShow(node, 0, 0.2, [&] { ++ended; });
    pass(0.3);
    EXPECT_EQ(ended, 1) << "one motion takes the other's place";
    EXPECT_FLOAT_EQ(node.scale().x, 0.8f);
    ActionTools::scaleHide(node);
    pass(0.3);
    EXPECT_FALSE(node.isVisible());
    // A hidden node has its scale back already, so that a later show finds the right size.
    EXPECT_FLOAT_EQ(node.scale().x, 0.8f);

    ActionTools::floatingBreathNode(node);
    ActionTools::shakeScene(node, 0.5);
    ActionTools::shakeScene(node);
    pass(0.3);
    EXPECT_NE(node.position(), Vec2(100, 200));
    pass(0.5);
    // After 0.8 s both shakes are over, but the breath goes on until it is stopped; only then is
    // the node's place exact again.
    ActionTools::stopFloatingBreathAction(node);
    EXPECT_NEAR((node.position() - Vec2{100, 200}).length(), 0, 0.01);
}

TEST_F(Widgets, aSkeletonCallsBackAtItsEndAndGoesAFrameLater)
{
    SpineTools::Spine spine{"loading/spines/cub/spine"};
    int calls = 0;
    spine.completeCallback = [&](Skeleton& skeleton, const std::string& animation) {
        calls += skeleton.isShown() && animation == "animation";
    };
    Handle<Skeleton> once(*SpineTools::addSpineAnimation(*scene, spine));
    double length = once->duration("animation");
    // The limit of 1000 frames lets the test fail instead of hanging when the callback never
    // comes.
    for (int i = 0; i < 1000 && calls == 0; ++i) pass(1 / 60.0);
    EXPECT_TRUE(once && calls == 1);
    // The skeleton is handed to the callback and so has to outlive it; it goes with the next
    // frame.
    pass(1 / 60.0);
    EXPECT_FALSE(once);

    spine.callbackDelay = 0.1;
    SpineTools::addSpineAnimation(*scene, spine); // removed before its delay is over
    spine.isLoop = true;
    SpineTools::addSpineAnimation(*scene, spine);
    // Two rounds of the loop plus the delay of 0.1 s fit into this time, which makes two calls.
    // With the one from before and none from the skeleton that was removed early, that is 3.
    pass(2 * length + 0.15);
    EXPECT_EQ(calls, 3);
}

TEST_F(Widgets, aSkeletonsTextureIsFoundByNameOrAtlas)
{
    // The first page counts, after the empty line and the leading space are skipped. The dot in
    // the folder's name must not be taken for the start of an extension when "a.b/wolf" has none.
    Files::writePath(Files::inHome("packages/a.b/hero.atlas"), "\n page1.png\nsize: 8,8\npage2.png");
    Files::writePath(Files::inHome("packages/a.b/wolf.png"), "picture");
    EXPECT_EQ(SpineTools::getSpinePng("a.b/hero.json"), "a.b/page1.png");
    EXPECT_EQ(SpineTools::getSpinePng("a.b/wolf"), "a.b/wolf.png");
    EXPECT_EQ(SpineTools::getSpinePng("a.b/nobody.json"), "");
}

TEST_F(Widgets, preloadedSheetsAreKnownUntilTheyAreUnloaded)
{
    const Preload::Pictures pictures{.plistAnimate = {"_pig_theme_progress"},
                                     .prefix = "fortune_chest/textures/"};
    const char* frame = "fortune_chest/textures/_pig_theme_progress/_pig_theme_progress_5.png";
    Preload::unloadRes(pictures); // sheets outlive the client of an earlier test
    Preload::preLoadResAsync(pictures);
    pass(0.1);
    EXPECT_TRUE(Sheets::hasFrame(frame));
    // A weak pointer, so that the test itself does not keep the texture alive and can see whether
    // unloading frees it.
    std::weak_ptr texture = Sheets::picture(std::string("#") + frame).texture;
    Preload::unloadRes(pictures);
    EXPECT_FALSE(Sheets::hasFrame(frame));
    EXPECT_TRUE(texture.expired());
}

TEST_F(Widgets, keyListenersHaveTheirOwnKeyCoolDownAndLife)
{
    std::string heard;
    Node &below = add(), &above = add();
    BackKey::listen(below, [&] { heard += "below "; }, {.min_colddown_interval = 2});
    BackKey::listen(below, [&] { heard += "help "; }, {.key_code = "F1"});
    BackKey::listen(above, [&] { heard += "above "; }, {.onetimeonly = true});
    Keyboard::shared().press({"F2"});
    Keyboard::shared().press({"F1"});
    for (double wait : {0.5, 1.5, 1.0}) { // the second press is within the cool-down of `below`
        pass(wait);
        BackKey::press();
    }
    // F2 has no listener. The first back press goes to `above` alone, which is used up by it; the
    // third, at 3 s, gets through to `below`.
    EXPECT_EQ(heard, "help above below ");
}

TEST_F(Widgets, aWheelRestsWhereItIsTold)
{
    int stops = 0;
    Node& disc = add();
    auto& wheel = disc.attach(std::make_shared<BaseWheelExtend>(
        Value{{"maxSpeed", 600}, {"speedUpTime", 1}, {"speedDownTime", 2}, {"downBounceTime", 0.5}},
        [&stops] { ++stops; }));
    auto spin = [&](double endAngle, int direction, double bounce) {
        wheel.updateWheelData({{"endAngle", endAngle},
                               {"direction", direction},
                               {"upBounce", bounce},
                               {"upBounceTime", 0.2},
                               {"downBounce", bounce}});
        float first = disc.rotation(), before = first, fastest = 0;
        wheel.start();
        for (int already = stops; stops == already && fastest < 100;) {
            pass(1 / 60.0);
            // The frame of the stop is left out: the disc is then set to the exact end angle, and
            // such a jump is no speed. Otherwise 600 degrees a second make 10 in a frame.
            if (stops == already) fastest = std::max(fastest, std::abs(disc.rotation() - before));
            before = disc.rotation();
        }
        EXPECT_NEAR(fastest, 10, 0.1) << "degrees a frame, to " << endAngle;
        EXPECT_EQ(disc.rotation(), endAngle);
        pass(1);
        EXPECT_EQ(disc.rotation(), endAngle);
    };
    spin(72, 1, 0);
    // Lies behind 72 in the direction of the spin, so the wheel has to go round; the last spin
    // even ends where it began and must still reach full speed.
    spin(36, 1, 5);
    spin(324, -1, 5);
    spin(324, 1, 0);
    EXPECT_EQ(stops, 4);
}

TEST_F(Widgets, theCommonButtonPressesItselfOnce)
{
    int pressed = 0;
    auto& button = UICommonButton::create(
        add(), {.label_str = "PLAY", .touchFunc = [&] { ++pressed; }, .ProgressBarRunTime = 2});
    pass(1);
    EXPECT_NEAR(button.ProgressBar()->getPercentage(), 50, 2);
    button.click();
    // The countdown would have run out within this time; the click has ended it, so the count
    // stays at 1.
    pass(2);
    EXPECT_EQ(pressed, 1);
    UICommonButton::create(add(),
                           {.label_str = "PLAY", .touchFunc = [&] { ++pressed; }, .ProgressBarRunTime = 2});
    pass(2.1);
    EXPECT_EQ(pressed, 2);
}

} // namespace
