/*
 * Draws scenes in a window of 720 by 720 and judges them by the pixels read back. Test pictures
 * are painted by small functions, saved as PNG in a temporary folder and found through the search
 * path. Pictures may be decoded by workers, so several tests hand over finished work themselves or
 * slow the workers down, and then look at what a frame shows before and after a picture is there.
 */
#include "engine/core/Clock.h"
#include "engine/core/Workers.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RenderTarget.h"
#include "engine/io/Files.h"
#include "engine/scene/Rehearsal.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "engine/widgets/ProgressBar.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>

namespace {

using Paints = std::function<uint32_t(int x, int y)>; // 0xAABBGGRR

struct Drawing : testing::Test {
    Drawing()
    {
        // Time moves only when a test advances it, so waits do not depend on the speed of the
        // machine.
        Clock::useVirtual(0);
        Files::setSearchPaths({folder});
        Stage::shared().runScene(scene);
    }
    ~Drawing() override
    {
        Stage::shared().clear();
        // This body runs before the members are destroyed, so the textures go while the window and
        // its renderer still exist.
        Texture::purge();
        Files::removePath(folder);
        Files::setSearchPaths({});
    }

    void picture(const char* name, int width, int height, const Paints& paint)
    {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                uint32_t pixel = paint(x, y);
                // Rows are found by pitch, since a surface may pad them beyond four bytes a pixel.
                std::memcpy(static_cast<char*>(surface->pixels) + y * surface->pitch + x * 4, &pixel, 4);
            }
        IMG_SavePNG(surface, (folder + "/" + name).c_str());
        SDL_FreeSurface(surface);
        Files::forgetFound();
    }
    // Reads rows from the top, whereas y in the scene grows upwards: scene row y is found at 719 -
    // y. Red is the low byte, so plain red reads as 0x0000ff once alpha is masked off.
    std::vector<uint32_t> pixels()
    {
        Stage::shared().draw(*Window::canvas());
        std::vector<uint32_t> drawn(720 * 720);
        SDL_RenderReadPixels(Window::renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, drawn.data(), 720 * 4);
        return drawn;
    }

    std::string folder = Files::temporaryFolder("drawing");
    std::unique_ptr<Window> window = Window::open({720, 720, true});
    std::shared_ptr<Scene> scene = std::make_shared<Scene>("scene");
};

TEST_F(Drawing, decodesInAWorkerWhileSomethingAppears)
{
    ASSERT_TRUE(window);
    picture("red.png", 8, 8, [](int, int) { return 0xff0000ff; });
    auto red = Texture::load("red.png");
    // While the BackgroundDecoding object lives, a picture not yet decoded comes back as null and
    // is left to a worker. The result is taken before the object ends, so the call tells what a
    // frame would get at that moment.
    auto shown = [&red](bool isGrey) {
        BackgroundDecoding appearing;
        return isGrey ? red->grey() : red->plain();
    };
    EXPECT_FALSE(shown(false));
    Workers::shared().deliver(true);
    SDL_Texture* coloured = shown(false);
    ASSERT_TRUE(coloured);
    // The grey look is a texture apart from the plain one; having the one does not bring the
    // other, which needs a delivery of its own.
    EXPECT_FALSE(shown(true)) << "a look of its own";
    Workers::shared().deliver(true);
    EXPECT_TRUE(shown(true));
    EXPECT_NE(shown(true), coloured);
}

TEST_F(Drawing, whatOpensIsSeenWhole)
{
    constexpr int kSecond = 60; // frames
    ASSERT_TRUE(window);
    picture("panel.png", 1200, 1000, [](int, int) { return 0xff0000ff; });
    // Moves clock and stage on by the same step and returns the middle pixel, where the panel will
    // lie.
    auto frame = [this] {
        Clock::advance(1.0 / kSecond);
        Stage::shared().frame(1.0 / kSecond);
        return pixels()[360 * 720 + 360] & 0xffffff;
    };
    frame();
    // With the first value the picture arrives in time; with the second it takes longer than the
    // rehearsal may last, and the panel has to appear complete all the same.
    for (double slowness : {0.2, 9.0}) {
        Workers::shared().slowDown(slowness);
        Texture::forget("");
        auto& panel = scene->add(std::make_shared<Sprite>("panel.png"));
        panel.setPosition(360, 360);
        panel.setVisible(false);
        Rehearsal::of(panel, [&panel] { panel.setVisible(true); });
        int frames = 0;
        for (; !panel.isVisible() && frames < 2 * kSecond; ++frames) {
            uint32_t seen = frame();
            // Compared after every frame: a panel made visible before its picture is ready would
            // leave the middle black and fail here.
            EXPECT_EQ(seen, panel.isVisible() ? 0x0000ffu : 0u);
        }
        // The wait has to last from 7 to 59 frames, so neither showing at once nor hanging on the
        // slow worker passes.
        EXPECT_GT(frames, kSecond / 10);
        EXPECT_LT(frames, kSecond) << "nothing waits for ever";
        panel.removeFromParent();
    }
    // The workers are shared, so a delay left here would slow down later tests.
    Workers::shared().slowDown(0);
}

TEST_F(Drawing, aSceneStaysUntilTheNextOneIsWhole)
{
    ASSERT_TRUE(window);
    picture("red.png", 720, 720, [](int, int) { return 0xff0000ff; });
    picture("blue.png", 720, 720, [](int, int) { return 0xffff0000; });
    auto show = [](const char* name) {
        auto next = std::make_shared<Scene>(name);
        next->add(std::make_shared<Sprite>(name)).setPosition(360, 360);
        Stage::shared().runScene(next);
    };
    std::vector<uint32_t> seen;
    auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Stage::shared().frame(1 / 60.0);
            uint32_t colour = pixels()[360 * 720 + 360] & 0xffffff;
            // Notes a colour only when it changes, so 63 frames shrink to a short course such as
            // red, blue. A single black frame between the two scenes would stay in it as 0.
            if (seen.empty() || seen.back() != colour) seen.push_back(colour);
        }
    };
    show("red.png");
    play(3);
    show("blue.png");
    play(60);
    EXPECT_EQ(seen.front(), 0x0000ffu);
    EXPECT_EQ(seen.back(), 0xff0000u);
    EXPECT_EQ(std::ranges::count(seen, 0u), 0) << "the next one was seen without its picture";
}

TEST_F(Drawing, largePicturesArriveOverSeveralFramesWhileSomethingAppears)
{
    constexpr int kFrames = 10;
    ASSERT_TRUE(window);
    std::vector<std::shared_ptr<Texture>> pictures;
    for (const char* name : {"one.png", "two.png"}) {
        picture(name, 1200, 1000, [](int, int) { return 0xff0000ff; });
        pictures.push_back(Texture::load(name));
    }
    std::vector<size_t> arrived;
    for (int frame = 0; frame < kFrames; ++frame) {
        BackgroundDecoding appearing;
        // Asking for plain() both counts the pictures that are there and requests those that are
        // not. isWhole() has to agree: true just when both were at hand in this scope.
        arrived.push_back(std::ranges::count_if(pictures, [](auto& one) { return one->plain() != nullptr; }));
        EXPECT_EQ(BackgroundDecoding::isWhole(), arrived.back() == pictures.size());
        Workers::shared().deliver(true);
    }
    EXPECT_EQ(arrived[1], 0u);
    // A course of 0, 0, 1, 2 passes; a jump from 0 to 2 means that one frame had to take in both
    // large pictures.
    EXPECT_GT(std::ranges::count(arrived, 1u), 0) << "both came in one frame";
    EXPECT_EQ(arrived.back(), pictures.size());
}

TEST_F(Drawing, aCopyMadeWhileSomethingAppearsGetsThePicturesThatDecodeLate)
{
    ASSERT_TRUE(window);
    picture("red.png", 8, 8, [](int, int) { return 0xff0000ff; });
    Sprite red("red.png");
    red.setSize({720, 720});
    red.setPosition(360, 360);
    auto& copy = scene->add(std::make_shared<RenderTarget>(Size{720, 720}));
    copy.setPosition(360, 360);
    // The sprite is in no scene and is drawn only into the copy. The first drawing finds no
    // picture and leaves the copy empty, so the copy has to be made again once the picture is
    // decoded.
    copy.onNew = [&] { copy.render(red); };
    auto shown = [this] {
        BackgroundDecoding appearing;
        return pixels()[0] & 0xffffff;
    };
    EXPECT_EQ(shown(), 0u);
    Workers::shared().deliver(true);
    EXPECT_EQ(shown(), 0x0000ffu);
}

TEST_F(Drawing, clipsToBoxesPicturesAndPolygons)
{
    ASSERT_TRUE(window);
    // The right half has alpha 0x40, 64 of 255 or about 0.25: the usual threshold cuts it off, the
    // 0.1 used below lets it through.
    picture("left.png", 20, 20, [](int x, int) { return x < 10 ? 0xffffffff : 0x40ffffff; });
    // Light fills the scene; of a box of 200 around (200, 500) these places are looked at.
    const Vec2 places[] = {{200, 500}, {110, 590}, {290, 410}, {200, 620}, {600, 100}};
    struct Case {
        const char* lit;
        std::function<void(ClipNode&)> cut;
    } cases[] = {
        {"###..", [](ClipNode&) {}},
        {"#..#.", [](ClipNode& clip) { clip.setRotation(45); }},
        {"...##", [](ClipNode& clip) { clip.setInverted(true), clip.setScale(1.05f); }},
        {".#...", [](ClipNode& clip) { clip.clipToPicture("left.png"), clip.setPosition(190, 500); }},
        {"###..", [](ClipNode& clip) { clip.clipToPicture("left.png", 0.1f); }},
        {"#.#..",
         [](ClipNode& clip) {
             clip.clipToPolygon({{0, 0}, {200, 0}, {200, 150}, {90, 110}});
         }},
    };
    // The signs in lit follow the order of places. Turned by 45 degrees, the box loses the
    // corners, 127 from the middle where it now reaches 100, but gains the place 120 above, as its
    // tips reach 141. Moved to 190, the picture's full half ends left of the middle place, which
    // goes dark.
    for (auto& [lit, cut] : cases) {
        scene->removeAllChildren();
        ClipNode& clip = scene->add(std::make_shared<ClipNode>());
        clip.setSize({200, 200});
        clip.setPosition(200, 500);
        cut(clip);
        // The light is far larger than the window, so the clip alone decides what stays dark.
        clip.add(std::make_shared<ColorLayer>(Color{255, 255, 255}, Size{3000, 3000}));
        std::vector<uint32_t> drawn = pixels();
        std::string seen;
        for (Vec2 place : places)
            seen += drawn[static_cast<size_t>((719 - place.y) * 720 + place.x)] & 0xff ? '#' : '.';
        EXPECT_EQ(seen, lit);
    }
}

TEST_F(Drawing, aPictureIsWholeAfterTheWindowGrew)
{
    ASSERT_TRUE(window);
    scene->add(std::make_shared<ColorLayer>(Color{255, 255, 255}, Size{3000, 3000}));
    window->resize(720, 1000);
    ASSERT_TRUE(window->savePicture(folder + "/grown.png"));
    SDL_Surface* saved = IMG_Load((folder + "/grown.png").c_str());
    ASSERT_TRUE(saved);
    EXPECT_EQ(saved->h, 1000);
    auto* bytes = static_cast<const uint8_t*>(saved->pixels);
    // Looks at the first, a middle and the last row; a drawing area still 720 high would not reach
    // row 999.
    for (int row : {0, 500, 999}) EXPECT_EQ(bytes[row * saved->pitch], 255) << row;
    SDL_FreeSurface(saved);
}

TEST_F(Drawing, aTurnedAndTrimmedFrameLooksLikeItsPicture)
{
    ASSERT_TRUE(window);
    // The colour tells the place: red is x times 6, green y times 8, at most 222 and 224 in the
    // kept part. A frame shifted, mirrored or turned wrongly therefore differs in nearly every
    // pixel, not just at its rim.
    Paints whole = [](int x, int y) -> uint32_t {
        bool isEmpty = x < 6 || x >= 38 || y < 3 || y >= 29;
        return isEmpty ? 0 : 0xff000000u | static_cast<uint32_t>(x * 6) | static_cast<uint32_t>(y * 8) << 8;
    };
    picture("whole.png", 40, 30, whole);
    // 32 x 26 pixels are kept, turned clockwise, from (2, 2) on.
    picture("sheet.png", 32, 40, [&](int x, int y) -> uint32_t {
        bool isFrame = x >= 2 && x < 28 && y >= 2 && y < 34;
        // Going right in the sheet goes up in the picture, going down goes right: (2, 2) holds the
        // picture's (6, 28), and (27, 2) its top left pixel (6, 3).
        return isFrame ? whole(6 + y - 2, 3 + 25 - (x - 2)) : 0;
    });
    // The frame gives the size before turning, 32 by 26, though it fills 26 by 32 in the sheet.
    // The kept part has its middle at (22, 16), that of the picture is (20, 15): 2 to the right
    // and 1 down, hence {2,-1}.
    Files::writePath(folder + "/sheet.plist", R"(<plist version="1.0"><dict><key>frames</key><dict>
        <key>part</key><dict><key>frame</key><string>{{2,2},{32,26}}</string>
        <key>offset</key><string>{2,-1}</string><key>rotated</key><true/>
        <key>sourceSize</key><string>{40,30}</string></dict></dict></dict></plist>)");
    Files::forgetFound();
    ASSERT_TRUE(Sheets::load("sheet.plist"));

    auto draw = [&](const char* name) {
        scene->removeAllChildren();
        scene->add(std::make_shared<Sprite>(name)).setPosition(100, 100);
        NineSlice& panel = scene->add(std::make_shared<NineSlice>(name, Rect{10, 8, 5, 9}));
        panel.setPosition(300, 300);
        panel.setSize({150, 100});
        float x = 50;
        for (double percent : {10, 30, 55, 80, 100}) {
            ProgressBar& bar = scene->add(std::make_shared<ProgressBar>(name));
            bar.setPosition(x, 500);
            bar.setPercentage(percent);
            ProgressBar& cake = scene->add(std::make_shared<ProgressBar>(name));
            cake.setPosition(x, 600);
            // The shares below 50 fill in one direction and the others in the opposite one, so
            // both are drawn.
            cake.setRadial(30, percent < 50);
            cake.setPercentage(percent);
            x += 60;
        }
        return pixels();
    };
    std::vector<uint32_t> plain = draw("whole.png"), framed = draw("#part");
    int different = 0;
    for (size_t i = 0; i < plain.size(); ++i)
        for (int shift : {0, 8}) {
            int a = plain[i] >> shift & 0xff, b = framed[i] >> shift & 0xff;
            // Small differences up to 3 are allowed for rounding when the pictures are scaled;
            // blue is 0 throughout and not compared.
            different += std::abs(a - b) > 3;
        }
    // Guards the comparison: two empty screens would be equal too.
    EXPECT_GT(std::count_if(plain.begin(), plain.end(), [](uint32_t p) { return (p & 0xffff) != 0; }), 15000);
    EXPECT_EQ(different, 0);
    Sheets::unload("sheet.plist");
}

TEST_F(Drawing, whatATapOpensFadesInOverTheLastPictureAndNeverThroughBlack)
{
    auto show = [](Color color) { // as a tap does, after a frame was drawn and before the next
        auto next = std::make_shared<Scene>("next");
        next->add(std::make_shared<ColorLayer>(color, Size{3000, 3000}));
        Stage::shared().runScene(next);
    };
    auto drawnAfter = [this](double seconds) {
        Stage::shared().frame(seconds);
        return pixels()[0] & 0xffffff;
    };
    show({255, 0, 0});
    drawnAfter(1);
    show({0, 255, 0});
    // The long frame that follows the change must not use up the fade, so the old red is still
    // shown in full.
    EXPECT_EQ(drawnAfter(0.2), 0x0000ffu) << "it took long to build";
    for (int frame = 0; frame < 30; ++frame) {
        // Another change in the middle of the fade must neither darken the picture nor make it
        // jump.
        if (frame == 8) show({0, 255, 0});
        uint32_t color = drawnAfter(1 / 60.0);
        // Red and green share 255 between them, such as 155 and 100, as long as one scene is laid
        // over the other; fading through black would let the sum fall.
        EXPECT_NEAR((color & 0xff) + (color >> 8), 255, 2) << frame;
    }
    EXPECT_EQ(drawnAfter(1 / 60.0), 0x00ff00u);
}

} // namespace
