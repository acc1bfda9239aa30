/*
 * Checks how a Skeleton reads its JSON and atlas files, poses its bones, plays animations, draws
 * its pictures and copes with faulty files. The fixture writes both files into a temporary folder,
 * and make() loads them afresh as "hero" and puts the skeleton on the running scene. The tests
 * then play animations, let time pass with frames() and compare bone transforms, boxes, pixels,
 * told names or log lines. Each make() removes the skeleton made before, so a reference to that
 * one must not be used afterwards.
 */
#include "engine/skeleton/Skeleton.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

namespace {

/// The picture is red and green above blue and white.
const char* const kAtlas = R"(
hero.png
size: 64,64
filter: Linear,Linear
flag
  rotate: false
  xy: 0, 0
  size: 24, 16
  orig: 24, 16
  offset: 0, 0
  index: -1
flag90
  rotate: true
  xy: 24, 0
  size: 24, 16
flag180
bounds: 0, 24, 24, 16
rotate: 180
flag270
bounds: 40, 0, 24, 16
rotate: 270
flagCut
bounds: 2, 2, 20, 14
offsets: 2, 0, 24, 16
)";

/// A bit of everything, for what must hold whatever the file says.
const char* const kEverything = R"({
"skeleton": {"spine": "3.8.99", "x": -50, "y": -20, "width": 100, "height": 200},
"bones": [{"name": "root"}, {"name": "hip", "parent": "root", "length": 40, "y": 5},
 {"name": "arm", "parent": "hip", "x": 40, "length": 30, "rotation": 20, "transform": "noScale"},
 {"name": "hand", "parent": "arm", "x": 30, "length": 20, "transform": "noRotationOrReflection"},
 {"name": "goal", "parent": "root", "x": 50, "y": 30, "shearX": 5, "scaleX": -1}],
"slots": [{"name": "border", "bone": "root", "attachment": "border"},
 {"name": "back", "bone": "hip", "attachment": "flag", "color": "ff8040c0"},
 {"name": "front", "bone": "arm", "attachment": "cloth", "blend": "additive"}, {"name": "plug", "bone": "hand"}],
"ik": [{"name": "reach", "bones": ["hip", "arm"], "target": "goal", "mix": 0.5},
 {"name": "point", "order": 1, "bones": ["hand"], "target": "goal"}],
"skins": [{"name": "default", "attachments": {
  "border": {"border": {"type": "clipping", "end": "back", "vertexCount": 4, "vertices": [-50, -50, 50, -50, 50, 50, -50, 50]}},
  "back": {"flag": {"x": 3, "rotation": 30, "scaleX": 2, "width": 24, "height": 16}, "other": {"path": "flag90"}},
  "front": {"cloth": {"type": "mesh", "path": "flagCut", "uvs": [0, 0, 1, 0, 1, 1, 0, 1], "triangles": [0, 1, 2, 2, 3, 0],
    "vertices": [1, 2, 0, 10, 1, 1, 2, 20, 10, 1, 2, 2, 20, 0, 0.5, 3, 1, 1, 0.5, 1, 1, 0, 0, 1]}}}},
 {"name": "blue", "attachments": {"front": {"cloth": {"type": "linkedmesh", "skin": "default", "parent": "cloth", "path": "flag180"}}}}],
"animations": {"all": {
 "bones": {"hip": {"rotate": [{"angle": 350}, {"time": 0.5, "angle": 10, "curve": 0.25, "c3": 0.75}, {"time": 1}],
   "translate": [{"x": 3, "curve": "stepped"}, {"time": 1, "x": 5, "y": 5}]},
  "arm": {"scale": [{"x": 2, "curve": [0.1, 2, 0.5, -1]}, {"time": 0.7}], "shear": [{"time": 0.2, "y": 20}, {"time": 0.2}]}},
 "slots": {"back": {"attachment": [{"name": "other"}, {"time": 0.5, "name": null}, {"time": 0.6, "name": "flag"}],
   "color": [{"color": "ffffffff"}, {"time": 1, "color": "ff000000"}]}},
 "ik": {"reach": [{"mix": 0}, {"time": 1, "mix": 1}]},
 "deform": {"default": {"front": {"cloth": [{"time": 0.1}, {"time": 0.9, "offset": 2, "vertices": [5, 5, 5, 5]}]}}},
 "drawOrder": [{"time": 0.3, "offsets": [{"slot": "back", "offset": 2}]}, {"time": 0.6}],
 "events": [{"time": 0.4, "name": "step"}, {"time": 1, "name": "land"}]}}})";

// Collects the log lines of a test and keeps its files in one folder, which is gone again at the
// end.
struct Skeleton_ : testing::Test {
    Skeleton_()
    {
        folder = Files::temporaryFolder("skeletons");
        Files::setSearchPaths({folder});
        // Needs the folder, so it comes after that has been made.
        drawPage();
        logs::setSink([this](logs::Level, std::string_view line) { lines.emplace_back(line); });
        Stage::shared().runScene(scene);
    }
    ~Skeleton_() override
    {
        Stage::shared().clear();
        // The sink writes into lines of this object, so it has to go before the object does.
        logs::setSink(nullptr);
        Skeleton::forget("");
        Texture::forget("");
        Files::removePath(folder);
    }

    /// The picture as it is, and turned counter-clockwise by 90, 180 and 270 degrees.
    void drawPage()
    {
        SDL_Surface* page = SDL_CreateRGBSurfaceWithFormat(0, 64, 64, 32, SDL_PIXELFORMAT_RGBA32);
        // Fills the four quarters of a box with the colors named, in reading order: top left, top
        // right, bottom left, bottom right.
        auto four = [page](int x, int y, int width, int height, const char* colors) {
            for (int i = 0; i < 4; ++i) {
                // The last quarter of a 24 x 16 box at 0, 0 has i = 3: x = 1 * 24 / 2 = 12 and y =
                // 1 * 16 / 2 = 8.
                SDL_Rect box{x + i % 2 * width / 2, y + i / 2 * height / 2, width / 2, height / 2};
                bool white = colors[i] == 'w';
                // White has all three parts, any other color only the part with its own letter.
                auto part = [&](char name) {
                    return static_cast<uint8_t>(white || colors[i] == name ? 255 : 0);
                };
                SDL_FillRect(page, &box, SDL_MapRGB(page->format, part('r'), part('g'), part('b')));
            }
        };
        // The places are those of the atlas text. flagCut has no box here, since it uses the
        // inside of this one: 2 points are cut off at the left, the right and the top, none at the
        // bottom.
        four(0, 0, 24, 16, "rgbw");
        // A quarter turn swaps width and height, and the upper right color, green, comes to the
        // upper left.
        four(24, 0, 16, 24, "gwrb");
        four(0, 24, 24, 16, "wbgr");
        four(40, 0, 16, 24, "brwg");
        IMG_SavePNG(page, (folder + "/hero.png").c_str());
        SDL_FreeSurface(page);
    }
    /// As a new file, since disks flush one that is overwritten, which is slow thousands of times.
    void write(const char* name, const std::string& text)
    {
        Files::removePath(folder + name);
        // The stream is a temporary, so the file is closed by the end of this line and can be read
        // at once.
        std::ofstream(folder + name) << text;
    }
    Skeleton& make(const std::string& text, const std::string& atlas = kAtlas)
    {
        write("/hero.json", text);
        write("/hero.atlas", atlas);
        // The files are new but their names are not, so what was found and read under these names
        // is forgotten before the skeleton is made.
        Files::forgetFound();
        Skeleton::forget("");
        scene->removeAllChildren();
        return scene->add(std::make_shared<Skeleton>("hero"));
    }
    void frames(int count, double seconds = 0.1)
    {
        for (int i = 0; i < count; ++i) Stage::shared().frame(seconds);
    }
    // Compares number by number with some room, since the angles go through sines and cosines.
    static void expectTransform(const Transform& is, const Transform& should)
    {
        const float Transform::*parts[] = {&Transform::a, &Transform::b,  &Transform::c,
                                           &Transform::d, &Transform::tx, &Transform::ty};
        for (auto part : parts) EXPECT_NEAR(is.*part, should.*part, 0.01);
    }

    std::string folder;
    std::vector<std::string> lines;
    std::shared_ptr<Scene> scene = std::make_shared<Scene>("scene");
};

TEST_F(Skeleton_, readsCurvesInAllSpellings)
{
    // A curve that has covered 7/8 of its way after 1/8 of its time.
    const char* const cases[][2] = {
        {"3.8", R"({"angle": 0, "curve": 0, "c2": 1, "c3": 0, "c4": 1}, {"time": 2, "angle": 80})"},
        {"3.7", R"({"angle": 0, "curve": [0, 1, 0, 1]}, {"time": 2, "angle": 80})"},
        {"3.8", R"({"angle": 0, "curve": 0, "c2": 1, "c3": 0}, {"time": 2, "angle": 440})"},
        {"4.1", R"({"value": 0, "curve": [0, 80, 0, 80]}, {"time": 2, "value": 80})"}};
    for (const auto& [version, keys] : cases) {
        SCOPED_TRACE(keys);
        // The curve has its control points at (0, 1), so x = t^3 and y = 1 - (1 - t)^3; t = 0.5
        // gives 1/8 of the time and 7/8 of the way. The spellings differ in where these points
        // stand: in fields of their own, of which c4 may be missing, in a list, or in a list of
        // real times and values as in 4.1. The 440 degrees of the third case are turned the short
        // way, which is 80.
        Skeleton& hero =
            make(format(R"({"skeleton": {"spine": "%s"}, "bones": [{"name": "b", "rotation": 20}],
            "animations": {"a": {"bones": {"b": {"rotate": [%s]}}}}})",
                        version, keys));
        hero.play("a", false);
        // 0.25 of 2 seconds is 1/8 of the time: 7/8 of 80 degrees is 70, and the bone's own 20
        // make it 90.
        frames(1, 0.25);
        float angle = 90 * 3.14159265f / 180;
        expectTransform(hero.boneTransform("b"),
                        {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle)});
        // Far beyond the last key the bone stays at its final 20 + 80 degrees.
        frames(1, 9);
        EXPECT_NEAR(hero.boneTransform("b").b, std::sin(100 * 3.14159265f / 180), 0.001);
    }
}

TEST_F(Skeleton_, bonesInheritAsTheySay)
{
    struct Case {
        const char* mode;
        float scaleY; // of the parent, which lies turned by 90 degrees and is twice as long
        Transform expected;
    };
    // The child stands 10 along a parent that is stretched to 2 and points up, so all modes place
    // it at (0, 20) and differ only in its axes. With scaleY -1 the parent is mirrored: "noScale"
    // keeps the mirroring, so its determinant is 0 * 0 - 1 * 1 = -1, while "noScaleOrReflection"
    // has +1. "noRotationOrReflection" keeps the stretch in the parent's direction, which is the
    // child's y.
    const Case cases[] = {{"normal", 1, {0, 2, -1, 0, 0, 20}},
                          {"onlyTranslation", 1, {1, 0, 0, 1, 0, 20}},
                          {"noRotationOrReflection", -1, {1, 0, 0, 2, 0, 20}},
                          {"noScale", -1, {0, 1, 1, 0, 0, 20}},
                          {"noScaleOrReflection", -1, {0, 1, -1, 0, 0, 20}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.mode);
        Skeleton& hero = make(format(R"({"bones": [{"name": "a", "rotation": 90, "scaleX": 2, "scaleY": %g},
            {"name": "b", "parent": "a", "x": 10, "transform": "%s"}]})",
                                     static_cast<double>(c.scaleY), c.mode));
        expectTransform(hero.boneTransform("b"), c.expected);
    }
}

TEST_F(Skeleton_, twoBonesReachTheirGoalOnTheSideTheyBend)
{
    for (bool bend : {true, false})
        for (int scale : {1, -1})
            for (Vec2 goal : {Vec2{30, 40}, {-20, 35}, {500, 0}}) {
                Skeleton& hero = make(format(
                    R"({"bones": [{"name": "body", "scaleY": %d}, {"name": "upper", "parent": "body", "rotation": 70, "scaleX": %d},
                    {"name": "lower", "parent": "upper", "x": 40, "y": 3, "length": 30}, {"name": "goal", "x": %g, "y": %g}],
                    "ik": [{"name": "i", "bones": ["upper", "lower"], "target": "goal", "bendPositive": %s}]})",
                    scale, -scale, static_cast<double>(goal.x), static_cast<double>(goal.y),
                    bend ? "true" : "false"));
                Transform lower = hero.boneTransform("lower");
                // The tip is the end of the lower bone, 30 along its own x axis.
                Vec2 tip = lower * Vec2{30, 0}, joint{lower.tx, lower.ty};
                // The lower bone starts at (40, 3), so a stretched arm reaches about 40.1 + 30 =
                // 70.1. A goal beyond that is only pointed at, and the tip stays on the line
                // towards it.
                float reach = std::min(goal.length(), std::hypot(40.0f, 3.0f) + 30);
                Vec2 expected = goal * (reach / goal.length());
                EXPECT_NEAR(tip.x, expected.x, 0.1);
                EXPECT_NEAR(tip.y, expected.y, 0.1);
                // The cross product of the upper and the lower part: positive if the arm bends
                // counter-clockwise at the joint.
                float side = joint.x * (tip.y - joint.y) - joint.y * (tip.x - joint.x);
                // A stretched arm bends to no side, so the goal out of reach is left out. A
                // mirrored body turns the side around, hence the factor.
                if (reach < 60) {
                    EXPECT_EQ(side * static_cast<float>(scale) > 0, bend);
                }
            }
}

/// Two animations that move a bone, of 0.5 and 0.3 seconds, and one that only stands.
const char* const kWalker =
    R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b"}], "animations": {
    "walk": {"bones": {"b": {"translate": [{}, {"time": 0.5, "x": 50}]}}, "events": [{"name": "go"}, {"time": 0.2, "name": "step"}]},
    "jump": {"bones": {"b": {"translate": [{"y": 100}, {"time": 0.3, "y": 100}]}}, "events": [{"time": 0.3, "name": "land"}]},
    "stand": {"bones": {"b": {"translate": [{"x": -7}]}}}}})";

TEST_F(Skeleton_, tellsEachCompletionAndEventInOrder)
{
    Skeleton& hero = make(kWalker);
    std::string told;
    hero.onEnd([&told](const std::string& name) { told += name + "! "; });
    hero.onEvent([&told](const std::string& name) { told += name + " "; });
    hero.play("walk", true);
    // 1.1 seconds are two rounds of 0.5 and the start of a third, whose event at time 0 is told
    // again.
    frames(11);
    EXPECT_EQ(told, "go step walk! go step walk! go ");
    told.clear();
    hero.queue("jump", false); // after this round
    hero.queue("stand", false);
    EXPECT_EQ(hero.current(), "walk");
    // Brings the time to 1.5, the end of the third round; a looping animation is left only there.
    frames(4);
    EXPECT_EQ(told, "step walk! ");
    EXPECT_EQ(hero.current(), "jump");
    // "jump" ends after 0.3 seconds. "stand" has no length, so it is complete as soon as it
    // begins, and tells that just once.
    frames(4);
    EXPECT_EQ(told, "step walk! land jump! stand! ");
    EXPECT_FLOAT_EQ(hero.boneTransform("b").tx, -7);
    frames(5);
    EXPECT_EQ(told, "step walk! land jump! stand! ");
    hero.setTimeScale(2);
    hero.play("walk", false);
    hero.queue("jump", false, 0.3);
    // Clears after play(), and "go" is still expected below: events are told by the frames, not by
    // play() itself.
    told.clear();
    // At double speed two frames are 0.4 seconds of the animation. The delay of 0.3 is measured in
    // that time too, so "jump" takes over after "step" but before "walk" is complete, and no end
    // is told.
    frames(2);
    EXPECT_EQ(told, "go step ");
    EXPECT_EQ(hero.current(), "jump");
}

TEST_F(Skeleton_, aListenerMayPlayCancelAndRemove)
{
    Skeleton& hero = make(kWalker);
    std::string told;
    hero.play("jump", false);
    hero.queue("walk", false);
    hero.onEvent([&told](const std::string& name) { told += name + " "; });
    hero.onEnd([&](const std::string& name) {
        told += name + "! ";
        hero.play(name == "jump" ? "stand" : "jump", false, name == "jump" ? 0 : 1);
        // The listener removes itself while it runs and then still reads its name and its
        // captures, so the skeleton has to keep it alive until it returns.
        if (name == "stand") hero.onEnd(nullptr);
        // The skeleton leaves the scene in the middle of its own frame. After that hero must not
        // be used, and the "jump" begun just before tells nothing.
        if (name == "stand") hero.removeFromParent();
    });
    frames(1, 0.4); // "walk" has begun, but it is replaced before it could tell its first event
    EXPECT_EQ(told, "land jump! ");
    frames(5);
    EXPECT_EQ(told, "land jump! stand! ");
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(Skeleton_, fadesBetweenAnimationsAndHoldsWhatWasStopped)
{
    Skeleton& hero = make(kWalker);
    auto place = [&hero] { return Vec2{hero.boneTransform("b").tx, hero.boneTransform("b").ty}; };
    hero.setMix("walk", "jump", 0.4);
    hero.play("walk", false);
    // "walk" goes 50 in 0.5 seconds, so it stands at x = 30 now.
    frames(3);
    hero.play("jump", false);
    frames(1); // a quarter of the way from (40, 0), since the old one goes on
    // 0.1 of the 0.4 seconds of the mix are over: x = 0.75 * 40 + 0.25 * 0 and y = 0.25 * 100.
    EXPECT_NEAR(place().x, 30, 0.01);
    EXPECT_NEAR(place().y, 25, 0.01);
    hero.pause();
    frames(3);
    // A pause holds the mix as well as the animations.
    EXPECT_NEAR(place().y, 25, 0.01);
    hero.resume();
    frames(3);
    EXPECT_NEAR(place().x, 0, 0.01);
    EXPECT_NEAR(place().y, 100, 0.01);
    // Stopping ends the animation but leaves the bones where they are; only setToSetupPose()
    // brings them back.
    hero.stop(0);
    frames(3);
    EXPECT_NEAR(place().y, 100, 0.01);
    EXPECT_EQ(hero.current(), "");
    hero.setToSetupPose();
    EXPECT_NEAR(place().y, 0, 0.01);
}

TEST_F(Skeleton_, aNodeFollowsItsSlot)
{
    Skeleton& hero = make(R"({"skeleton": {"x": -10, "y": 0, "width": 40, "height": 100},
        "bones": [{"name": "b", "x": 5, "y": 50}], "slots": [{"name": "plug", "bone": "b", "color": "ffffff80"}],
        "animations": {"a": {"bones": {"b": {"rotate": [{"angle": 90}], "scale": [{"x": 2, "y": -1}]}}}}})");
    hero.setPosition(200, 300);
    auto badge = std::make_shared<Node>();
    // The node is not hung into the skeleton directly but into a node that belongs to the slot and
    // carries its place and opacity. An unknown slot is refused with false.
    EXPECT_TRUE(hero.attachToSlot("plug", badge));
    EXPECT_FALSE(hero.attachToSlot("plug2", std::make_shared<Node>()));
    EXPECT_EQ(hero.slotNode("plug"), badge->parent());
    // 200 + 5 + 1 across and 300 + 50 up.
    EXPECT_EQ(badge->toWorld({1, 0}), Vec2(206, 350));
    // The slot's color ends in 80, which is 128 of 255.
    EXPECT_EQ(hero.slotNode("plug")->opacity(), 128);
    hero.play("a", true);
    frames(1);
    // Turned by 90 degrees and twice as long, the x axis points up: 350 + 2. The y axis would
    // point left, but its scale of -1 makes it point right: 205 + 1.
    Vec2 right = badge->toWorld({1, 0}), up = badge->toWorld({0, 1});
    EXPECT_NEAR(right.x, 205, 0.01);
    EXPECT_NEAR(right.y, 352, 0.01);
    EXPECT_NEAR(up.x, 206, 0.01);
    EXPECT_NEAR(up.y, 350, 0.01);
    // The box is the one written in the file, moved by the skeleton's position; the turned and
    // stretched bone does not change it.
    EXPECT_EQ(hero.box(), (Rect{190, 300, 40, 100}));
}

TEST_F(Skeleton_, drawsPicturesAsTheyStoodBeforeTheyWerePacked)
{
    auto window = Window::open({720, 720, true});
    ASSERT_TRUE(window);
    for (const char* picture : {"flag", "flag90", "flag180", "flag270", "flagCut"}) {
        SCOPED_TRACE(picture);
        // The picture is 240 x 160 around (300, 200), so it covers 180 to 420 across and 120 to
        // 280 up. The skins are written as an object here, not as a list like in kEverything.
        make(format(
            R"({"bones": [{"name": "b", "x": 300}], "slots": [{"name": "s", "bone": "b", "attachment": "a"}],
            "skins": {"default": {"s": {"a": {"path": "%s", "y": 200, "width": 240, "height": 160}}}}})",
            picture));
        Stage::shared().draw(*Window::canvas());
        std::vector<uint32_t> pixels(720 * 720);
        SDL_RenderReadPixels(Window::renderer(), nullptr, SDL_PIXELFORMAT_RGBX8888, pixels.data(), 720 * 4);
        // The rows read back start at the top while the scene counts from the bottom, and the
        // shift drops the unused last byte.
        auto at = [&](size_t x, size_t y) { return pixels[(719 - y) * 720 + x] >> 8; };
        // The points are the middles of the four quarters. They lie 60 from the left edge, well
        // inside what flagCut has left, which is 10 * 2 = 20 less there.
        EXPECT_EQ(at(240, 240), 0xff0000u);
        EXPECT_EQ(at(360, 240), 0x00ff00u);
        EXPECT_EQ(at(240, 160), 0x0000ffu);
        EXPECT_EQ(at(360, 160), 0xffffffu);
    }
    make(kEverything).play("all", true);
    frames(3);
    Stage::shared().draw(*Window::canvas());
    // Clipping, a mesh and an additive slot between normal ones must not split the drawing into
    // several calls.
    EXPECT_EQ(Window::canvas()->drawCalls(), 1);
}

TEST_F(Skeleton_, tellsWhereThePicturesOfItsAnimationAre)
{
    auto window = Window::open({720, 720, true});
    Skeleton& hero = make(R"({"bones": [{"name": "b", "y": 100}],
        "slots": [{"name": "always", "bone": "b", "attachment": "a"}, {"name": "sometimes", "bone": "b"}],
        "skins": {"default": {"always": {"a": {"path": "flag", "width": 24, "height": 16}},
                              "sometimes": {"a": {"path": "flag", "y": 50, "width": 24, "height": 16}}}},
        "animations": {"still": {}, "more": {"slots": {"sometimes": {"attachment": [{"name": "a"}]}}}}})");
    hero.play("still", true);
    // The picture lies around its bone at (0, 100): from -12 and from 100 - 8 = 92. The other slot
    // is empty at the start and "still" never fills it, so it has no box.
    EXPECT_EQ(hero.pictureBoxes(), (std::vector<Rect>{{-12, 92, 24, 16}}));
    hero.play("more", true);
    // "more" shows a picture in the second slot, 50 higher, and its box is known without a frame
    // having passed.
    EXPECT_EQ(hero.pictureBoxes(), (std::vector<Rect>{{-12, 92, 24, 16}, {-12, 142, 24, 16}}));
}

TEST_F(Skeleton_, oneLineTellsWhatIsWrong)
{
    const char* const cases[][3] = {
        {"\"parent\": \"hip\"", "\"parent\": \"hop\"",
         "hero.json: bones / 3: its parent is missing or comes later"},
        {"2, 2, 3, 0]", "2, 2, 4, 0]",
         "hero.json: skins / 1 / attachments / front / cloth: a triangle has a corner that is none"},
        {"\"angle\": 350", "\"angle\": \"x\"",
         "hero.json: animations / all / bones / hip / rotate / 1 / angle: this is no usable number"},
        {"\"offset\": 2, \"v", "\"offset\": 9, \"v",
         "hero.json: animations / all / deform / default / front / cloth / 2: the mesh has fewer vertices"},
        {"}]}}}", "}]}}", "hero.json: line 27: Missing a comma or '}' after an object member."},
        {"xy: 0, 0", "xy: 50, 0", "hero.atlas: flag lies outside its page"},
        {"size: 24, 16", "size: 24", "hero.atlas: line 8: \"24\" is not 2 numbers"}};
    for (const auto& [old, now, line] : cases) {
        // Each case changes one spot; the text it looks for stands in only one of the two files.
        // The places told count from 1, so "bones / 3" is the arm. The mesh has 4 vertices tied to
        // 5 bones in all, which gives 10 numbers to deform: 2 + 4 fit, 9 + 4 do not. The atlas
        // text begins with an empty line, which counts as the first.
        Skeleton& hero = make(replaceAll(kEverything, old, now), replaceAll(kAtlas, old, now));
        // None of these calls may add a line, although the skeleton has nothing to play or to put
        // on.
        hero.play("all", true);
        hero.setSkin("blue");
        frames(1);
        EXPECT_EQ(join(lines, "\n"), std::string("skeleton ") + line);
        lines.clear();
    }
    Skeleton gone("gone");
    Skeleton& hero = make(kEverything);
    // The same missing animation is asked for twice but told once.
    for (int i = 0; i < 2; ++i) hero.play("fly", true);
    EXPECT_EQ(join(lines, "\n"),
              "skeleton gone.json: there is no such file\nskeleton hero: there is no animation fly");
}

TEST_F(Skeleton_, preloadingAlwaysEnds)
{
    make(kEverything);
    int ended = 0;
    // One that the scene already uses, one without a file and one asked for twice: each call has
    // to be answered.
    for (const char* name : {"hero", "gone", "hero"}) Skeleton::preload(name, [&ended] { ++ended; });
    // No answer comes from within preload() itself; they come with a frame.
    EXPECT_EQ(ended, 0);
    Clock::useVirtual(0); // so that a frame waits for the workers
    frames(1);
    EXPECT_EQ(ended, 3);
}

/// Damages a text at one place: a number, a name or a few characters.
std::string damage(std::string text, Random& random)
{
    // A place from 0 to count - 1. The count must not be 0, or there would be nothing to choose
    // from.
    auto any = [&](size_t count) {
        return static_cast<size_t>(random.whole(0, static_cast<int64_t>(count) - 1));
    };
    size_t from = any(text.size());
    if (random.chance(0.6)) {
        const char* const digits = "0123456789.-";
        // Goes on to the next number, or to the last character if none follows.
        from = std::min(text.find_first_of(digits, from), text.size() - 1);
        // If that last character is no digit, to equals from and the new number is inserted before
        // it instead of replacing something.
        size_t to = std::min(text.find_first_not_of(digits, from), text.size());
        const char* const numbers[] = {"-1",    "0",   "1",    "2",     "3",    "7",  "0.5",
                                       "65536", "1e6", "-1e6", "1e300", "null", "[]", "\"\""};
        return text.replace(from, to - from, numbers[any(std::size(numbers))]);
    }
    size_t other = any(text.size()), length = any(12);
    // Either loses up to 11 characters or has them overwritten with up to 11 from elsewhere in the
    // text; near the end both take just what is left.
    return random.chance(0.5) ? text.erase(from, length)
                              : text.replace(from, length, text.substr(other, any(12)));
}

TEST_F(Skeleton_, survivesDamagedFiles)
{
    // The fixed seed gives the same damage in each run, so a failing round can be repeated.
    Random random(7);
    // Has no renderer, so the skeletons are visited without a window.
    Canvas nowhere(nullptr);
    int whole = 0;
    // Setting the variable makes the test a hundred times as long.
    for (int round = 0, count = getenv("VEXA_LONG") ? 300'000 : 3000; round < count; ++round) {
        std::string text = kEverything, atlas = kAtlas;
        // One to three damages, four of five of them in the skeleton's own file.
        for (int64_t times = random.whole(1, 3); times > 0; --times)
            random.chance(0.8) ? text = damage(text, random) : atlas = damage(atlas, random);
        Skeleton& hero = make(text, atlas);
        whole += hero.hasAnimation("all");
        hero.play("all", random.chance(0.5));
        hero.setSkin(random.chance(0.5) ? "blue" : "");
        hero.slotNode("plug");
        // No result is expected of a round, only that it comes to its end. The times add up to 0,
        // 0.35, 0.55 and 1.05: after the change of the draw order at 0.3, while the back slot is
        // empty between 0.5 and 0.6, and past the end at 1.
        for (double seconds : {0.0, 0.35, 0.2, 0.5}) {
            frames(1, seconds);
            hero.visit(nowhere, {}, {});
        }
        if (round % 100 == 0) Texture::forget("");
    }
    // Counts the skeletons that still have their animation. If nearly all files were refused at
    // once, posing and drawing would hardly be tried.
    EXPECT_GT(whole, 500); // the damage is not only found by the parser
}

} // namespace
