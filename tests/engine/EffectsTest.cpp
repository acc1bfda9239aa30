/*
 * Draws pictures painted into, particles and ripples in a window and checks single pixels or the
 * whole screen. The window has 360 pixels for 720 scene units, so a place in the scene is halved
 * before it is looked up. The fixture can replace the window while the scene stays, which shows
 * what is drawn anew when everything held by the old one is gone.
 */
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Particles.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Ripple.h"
#include "engine/draw/Shape.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <gtest/gtest.h>

namespace {

/// Looks at what effects leave on the screen.
struct Effects : testing::Test {
    Effects() { open(); }
    ~Effects() override
    {
        Stage::shared().clear();
        window.reset();
    }

    void open()
    {
        // The old window has to be gone before the next is opened; assigning alone would have both
        // exist for a while.
        window.reset();
        window = Window::open({360, 360, true});
        Stage::shared().runScene(scene);
    }
    std::vector<uint32_t> screen()
    {
        Stage::shared().draw(*Window::canvas());
        std::vector<uint32_t> pixels(360 * 360);
        SDL_RenderReadPixels(Window::renderer(), nullptr, SDL_PIXELFORMAT_RGBX8888, pixels.data(), 360 * 4);
        // Drops the unused low byte, which leaves 0xRRGGBB, the same order that Color::hex takes.
        for (uint32_t& pixel : pixels) pixel >>= 8;
        return pixels;
    }
    uint32_t at(Vec2 place)
    {
        int x = static_cast<int>(place.x / 2), y = static_cast<int>(place.y / 2);
        // Rows come from the top and y counts from the bottom: place (360, 360) is column 180 in
        // row 179.
        return screen()[static_cast<size_t>((359 - y) * 360 + x)];
    }

    std::shared_ptr<Scene> scene = std::make_shared<Scene>("scene");
    std::unique_ptr<Window> window;
};

TEST_F(Effects, aPictureKeepsWhatWasDrawnAndErased)
{
    scene->add(std::make_shared<ColorLayer>(Color::hex(0x0000ff), Size{720, 720})).setAnchor(0, 0);
    RenderTarget& card = scene->add(std::make_shared<RenderTarget>(Size{400, 200}));
    card.setPosition(360, 360);
    // Lays down the red coat whenever the card starts out new, at first and again after the window
    // was replaced.
    card.onNew = [&card] {
        ColorLayer coat(Color::hex(0xff0000), {400, 200});
        coat.setAnchor(0, 0);
        card.render(coat);
    };
    Shape brush;
    brush.dot({}, 30, {});
    brush.setBlend(Canvas::Blend::Erase);
    // The card's lower left corner lies at (160, 260), so the holes are around (210, 360) and
    // (510, 360). With a radius of 30 they leave (210, 300) red.
    for (float x : {50.f, 350.f}) {
        brush.setPosition(x, 100);
        card.render(brush);
    }
    EXPECT_EQ(at({210, 360}), 0x0000ffu);
    EXPECT_EQ(at({510, 360}), 0x0000ffu);
    EXPECT_EQ(at({360, 360}), 0xff0000u);
    EXPECT_EQ(at({210, 300}), 0xff0000u);
    card.clear();
    // Clearing empties the card without calling onNew, so the blue layer behind it shows.
    EXPECT_EQ(at({360, 360}), 0x0000ffu);

    open(); // what was drawn went with the window
    // This place was erased before; it is red because only the coat came back, not the strokes
    // made afterwards.
    EXPECT_EQ(at({210, 360}), 0xff0000u);
}

TEST_F(Effects, particlesStayInTheWorldOrTheParentOrGoWithTheirEmitter)
{
    std::string folder = Files::temporaryFolder("effects");
    Files::setSearchPaths({folder});
    SDL_Surface* dot = SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(dot, nullptr, 0xffffffff);
    IMG_SavePNG(dot, (folder + "/dot.png").c_str());
    SDL_FreeSurface(dot);
    // One particle at most, born within the first frame of 0.1 and living for 10, so exactly one
    // spot can be followed.
    Value list{{"maxParticles", 1},       {"emissionRate", 100},      {"particleLifespan", 10},
               {"startParticleSize", 20}, {"finishParticleSize", -1}, {"textureFileName", "dot.png"}};
    for (const char* part : {"Red", "Green", "Blue", "Alpha"}) {
        list.set("startColor" + std::string(part), 1);
        list.set("finishColor" + std::string(part), 1);
    }
    Files::writePath(folder + "/one.plist", propertyList::write(list));

    const Vec2 places[] = {{100, 100}, {100, 400}, {400, 400}}; // by position type
    for (int type = 0; type < 3; ++type) {
        scene->removeAllChildren();
        Node& parent = scene->add(std::make_shared<Node>());
        Particles& emitter = parent.add(std::make_shared<Particles>("one.plist"));
        emitter.setPositionType(type);
        emitter.setPosition(100, 100);
        Stage::shared().frame(0.1);
        // The particle is born at (100, 100), then parent and emitter move. Type 0 stays there,
        // type 1 goes up 300 with the parent to (100, 400), and type 2 follows the emitter to
        // (400, 400).
        parent.setPosition(0, 300);
        emitter.setPosition(400, 100);
        for (int other = 0; other < 3; ++other)
            EXPECT_EQ(at(places[other]), other == type ? 0xffffffu : 0u) << type << " " << other;
    }
    Files::setSearchPaths({});
}

TEST_F(Effects, aRippleStirsThePictureUntilItsLifeEnds)
{
    auto view = std::make_shared<Node>();
    // Stripes 30 wide with gaps as wide make a shift visible that a plain area would hide. The
    // first one covers the left edge, so the corner is lit.
    for (float x = 0; x < 720; x += 60)
        view->add(std::make_shared<ColorLayer>(Color::hex(0x80ff20), Size{30, 720})).setPosition(x, 360);
    RenderTarget target({720, 720});
    target.render(*view);
    Ripple& ripple = scene->add(std::make_shared<Ripple>());
    ripple.setFrame(target.frame());
    ripple.setSize({720, 720});
    ripple.setPosition(360, 360);
    auto still = screen();
    ripple.addWave({{360, 360}});
    Stage::shared().frame(1);
    auto stirred = screen();
    EXPECT_NE(stirred, still);
    EXPECT_NE(stirred[0], 0u); // it fills its box to the corners
    // After 2.1 in all the wave is over, and the picture has to be exactly the one from before,
    // with no trace left.
    Stage::shared().frame(1.1);
    EXPECT_EQ(screen(), still);
}

} // namespace
