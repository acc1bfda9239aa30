/*
 * Drives a real SDL window with synthetic events and checks what reaches the scene: colours beside
 * the picture, clicks, keys and minimising. Mouse events are pushed in window pixels and arrive as
 * touches in scene units, and frames() lets time pass between them. Many cases are about clicks
 * that come too soon after a change and must not hit what has just appeared. The last group checks
 * where a window is placed, with rectangles alone.
 */
#include "engine/scene/Window.h"

#include "engine/draw/ColorLayer.h"
#include "engine/io/Files.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "tests/engine/Fingers.h"

#include <SDL.h>
#include <SDL_image.h>

namespace {

/// 641 x 240 pixels, of which the picture takes the 180 in the middle, as far as an odd width has one.
struct WideWindow : Fingers {
    WideWindow()
    {
        // 960 units on 240 pixels make 4 units a pixel, so the 720 units of width take 180 pixels,
        // from column 230 to 409.
        Screen::setLeastHeight(960);
        window->poll();
    }
    ~WideWindow() override
    {
        // Screen is shared by the tests, so this wide layout must not outlive the fixture.
        Screen::setLeastHeight(0);
        Screen::setWindow(720, 1470);
    }
    // Pushes and polls at once, so the handlers have run when this returns.
    void post(SDL_Event event)
    {
        SDL_PushEvent(&event);
        window->poll();
    }

    // Opened before the constructor's body runs, which already polls it.
    std::unique_ptr<Window> window = Window::open({641, 240, true});
};

TEST_F(WideWindow, showsThePictureInItsMiddleAndItsColoursAtTheSides)
{
    // Red fills the left half of the 720 units and blue the right, so each side of the window
    // borders on one plain colour.
    for (auto [x, color] : {std::pair(0.f, Color{255, 0, 0}), std::pair(360.f, Color{0, 0, 255})}) {
        auto& half = scene->add(std::make_shared<ColorLayer>(color, Size{360, 960}));
        half.setAnchor(0, 0);
        half.setPosition(x, 0);
    }
    std::string file = Files::temporaryFolder("window") + "/wide.png";
    ASSERT_TRUE(window->savePicture(file));
    std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> picture(IMG_Load(file.c_str()), SDL_FreeSurface);
    // The pixel at column x of row 100, at three bytes a pixel: index 0 is red and index 2 is
    // blue.
    auto at = [&](int x) { return static_cast<uint8_t*>(picture->pixels) + 100 * picture->pitch + 3 * x; };
    EXPECT_EQ(at(230)[0], 255);
    EXPECT_EQ(at(409)[2], 255);
    // Columns 229 and 410 lie just outside the picture and must nearly match their neighbours in
    // it. The outermost columns may be darker, but must still lean to the colour of their side.
    EXPECT_GT(at(229)[0], 240); // no edge is seen
    EXPECT_GT(at(410)[2], 240);
    EXPECT_GT(at(0)[0], at(0)[2] + 30);
    EXPECT_GT(at(640)[2], at(640)[0] + 30);
}

TEST_F(WideWindow, takesClicksInThePictureOnly)
{
    std::vector<Vec2> touched;
    scene->setTouch({.began = [&](const Touch& touch) {
        touched.push_back(touch.position);
        return false;
    }});
    // 220 is left of column 230 and 420 is right of 409, so only the click at 275 may arrive.
    for (int x : {220, 275, 420})
        post({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = 60}});
    ASSERT_EQ(touched.size(), 1u);
    // (275 - 230) * 4 is 180. The height counts from below: (240 - 60) * 4 is 720.
    EXPECT_NEAR(touched[0].x, 180, 0.1);
    EXPECT_NEAR(touched[0].y, 720, 0.1);
}

TEST_F(WideWindow, theSecondClickOfADoubleClickMeetsNothingOnTheNextScreen)
{
    // Runs frames and draws each of them, unlike frames() alone.
    auto live = [&](int count) {
        for (int i = 0; i < count; ++i) {
            frames(1);
            Stage::shared().draw(*Window::canvas());
        }
    };
    int clicks = 0;
    auto next = std::make_shared<Scene>("next");
    // Counts the touch and returns false, as the count is not below 0; the scene sees the touch
    // without taking it.
    next->setTouch({.began = [&](const Touch&) { return ++clicks < 0; }});
    SDL_Event click{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 275, .y = 60}};
    live(2);
    frames(1);
    Stage::shared().runScene(next);
    // The clicks come 5, 10 and 15 frames after runScene(), and none may reach the new scene.
    // Refused clicks must not put off the end of the wait either: 30 frames later one counts.
    for (int i = 0; i < 3; ++i) {
        live(5);
        post(click);
    }
    EXPECT_EQ(clicks, 0);
    live(30);
    post(click);
    EXPECT_EQ(clicks, 1);
}

TEST_F(WideWindow, aClickMeansWhatWasThereAMomentBefore)
{
    int taken = 0;
    scene->setTouch({.began = [&](const Touch&) { return ++taken < 0; }});
    // Presses and releases at one place, and tells from the counter whether the scene has heard of
    // it.
    auto isTaken = [&](int x) {
        int before = taken;
        for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            post({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = 60}});
        return taken > before;
    };
    EXPECT_TRUE(isTaken(275));
    // Tells the touches that the picture has changed. 10 frames later a click still means the old
    // picture and is dropped. After 24 frames one at 320 counts, but one at 275, where the last
    // click before the change was, does not yet.
    Stage::shared().touches().onChange();
    frames(10);
    EXPECT_FALSE(isTaken(320));
    frames(14);
    EXPECT_FALSE(isTaken(275)) << "a slow double click";
    EXPECT_TRUE(isTaken(320));
    frames(14);
    EXPECT_TRUE(isTaken(320));

    LateTap::onClose(); // at his tap
    // The closing came right at a tap, so the player caused it and the next click counts at once.
    EXPECT_TRUE(isTaken(320));
    // After 320 frames without a tap the closing counts as one that came by itself. A click 50
    // frames later is still dropped, and one after 64 is heard.
    frames(320);
    LateTap::onClose();
    frames(50);
    EXPECT_FALSE(isTaken(320)) << "it was meant for what has closed by itself";
    frames(14);
    EXPECT_TRUE(isTaken(320));
}

TEST_F(WideWindow, theSecondClickMeansWhatTheFirstHasMet)
{
    // The scene counts in "below" the touches that no button took, so a click that falls through
    // shows there.
    int clicks = 0, below = 0;
    scene->setTouch({.began = [&](const Touch&) { return ++below < 0; }});
    std::function<void(Button&)> clicked;
    auto addButton = [&] {
        auto& button = scene->add(std::make_shared<Button>());
        button.setName("arrow");
        button.setSize({100, 100});
        // This is where a click at pixel 275, 60 lands.
        button.setPosition(180, 720);
        button.onClick([&] {
            // Looks up "clicked" at the time of the click, so a case can change what the button
            // does without building another.
            ++clicks;
            clicked(button);
        });
    };
    auto click = [&](int x = 275) {
        for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            post({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = 60}});
    };
    // The last column is how many of two clicks, 10 frames apart, the button must get. A button
    // that closes, hides or moves gets the first alone; one made anew with the same name and place
    // gets both.
    const struct {
        const char* what;
        std::function<void(Button&)> clicked;
        int clicks;
    } cases[] = {
        {"stays", [](Button&) {}, 2},
        {"closes", [](Button& button) { button.removeFromParent(); }, 1},
        {"hides", [](Button& button) { button.setVisible(false); }, 1},
        {"moves away", [](Button& button) { button.setPosition(500, 100); }, 1},
        {"is made anew",
         [&](Button& button) {
             button.removeFromParent();
             addButton();
         },
         2},
    };
    for (const auto& row : cases) {
        clicks = below = 0;
        clicked = row.clicked;
        addButton();
        click();
        frames(10);
        click();
        EXPECT_EQ(clicks, row.clicks) << row.what;
        // The second click must not fall through to the scene either, even where the button is
        // gone.
        EXPECT_EQ(below, 0) << row.what;
        scene->removeAllChildren();
        // After 40 quiet frames the place is free again, and the click reaches the scene.
        frames(40);
        click();
        EXPECT_EQ(below, 1) << row.what;
    }

    // Who goes on clicking is soon heard again.
    clicked = [](Button& button) { button.removeFromParent(); };
    addButton();
    below = 0;
    // The first click removes the button. The others follow 18 frames apart, and at least one must
    // get through although the clicking does not pause.
    for (int i = 0; i < 5; ++i) {
        click();
        frames(18);
    }
    EXPECT_GT(below, 0);

    // The next click may be for the neighbour.
    clicked = [](Button&) {};
    addButton();
    auto& neighbour = scene->add(std::make_shared<Button>());
    neighbour.setSize({100, 100});
    neighbour.setPosition(280, 720);
    bool isHeard = false;
    neighbour.onClick([&] { isHeard = true; });
    frames(60);
    // These are 228 and 236 in the picture, on either side of 230, where the two buttons meet. So
    // near a first click, the second must still go to the neighbour.
    for (int x : {287, 289}) click(x);
    EXPECT_TRUE(isHeard);

    // A node without a size may take touches anywhere, such as a board on which one taps again and again.
    int taps = 0;
    // Returns true here, so this node takes its touches, unlike the counting scenes above.
    scene->add(std::make_shared<Node>()).setTouch({.began = [&](const Touch&) { return ++taps > 0; }});
    frames(60);
    for (int i = 0; i < 3; ++i) click();
    EXPECT_EQ(taps, 3);
}

TEST_F(WideWindow, aHeldKeyIsOnePress)
{
    std::string presses;
    Stage::shared().onBack = [&presses] { presses += "back "; };
    Keyboard::shared().onConfirm = [&presses] { presses += "confirm "; };
    // Escape means back, space and the keypad's enter mean confirm, and a letter means neither.
    // The two repeats that follow each press must add nothing.
    for (SDL_Keycode key : {SDLK_ESCAPE, SDLK_SPACE, SDLK_KP_ENTER, SDLK_a})
        for (bool isRepeat : {false, true, true})
            post({.key = {.type = SDL_KEYDOWN, .repeat = isRepeat, .keysym = {.sym = key}}});
    // The handlers refer to a local string while Stage and Keyboard live on, so they are cleared
    // before the test ends.
    Stage::shared().onBack = {};
    Keyboard::shared().onConfirm = {};
    EXPECT_EQ(presses, "back confirm confirm ");
}

TEST(WindowPlace_, beginsAsHighAsTheDisplayAndAsWideAsIsReadable)
{
    // The heights are 40 less than the display's: 736 gives 696, and 0.75 of that is the width
    // 522. The upright display would get 720 x 1160, which shrinks by 600 / 720 to 600 x 967.
    const struct {
        Rect display;
        Size size;
    } cases[] = {
        {{0, 0, 3840, 2160}, {1038, 2120}},
        {{0, 0, 1920, 1080}, {720, 1040}},
        {{0, 32, 1366, 736}, {522, 696}}, // below the desktop's bar
        {{0, 0, 600, 1200}, {600, 967}},  // a display that stands upright
    };
    for (const auto& c : cases) {
        Rect area = WindowPlace::first(c.display, 0.75f).area;
        EXPECT_NEAR(area.width, c.size.width, 1) << c.display.width;
        EXPECT_NEAR(area.height, c.size.height, 1) << c.display.width;
        EXPECT_NEAR(area.center().x, c.display.center().x, 1);
        EXPECT_GE(area.y, c.display.y);
    }
}

TEST(WindowPlace_, isKeptAsFarAsTheDisplaysStillShowIt)
{
    // The second display begins at x = 1920, so a window at 2000 is on it. With that display gone
    // the window moves to the middle of the first: (1920 - 700) / 2 is 610.
    const std::vector<Rect> two{{0, 0, 1920, 1080}, {1920, 0, 1280, 1024}}, one{two[0]};
    auto kept = [](const char* text, const std::vector<Rect>& displays) {
        return WindowPlace::read(text).value().within(displays).text();
    };
    EXPECT_EQ(kept("2000 100 700 800 0", two), "2000 100 700 800 0");
    EXPECT_EQ(kept("0 10 700 1060 1", two), "0 10 700 1060 1");
    EXPECT_EQ(kept("2000 100 700 800 1", one), "610 120 700 800 1");
    // Pushed back in from the left edge, and up to 240, so that its 800 end at 1040. The next row
    // is too large and is cut to 1920 x 1040.
    EXPECT_EQ(kept("-300 500 700 800 0", two), "0 240 700 800 0");
    EXPECT_EQ(kept("100 -900 3000 2000 0", one), "0 0 1920 1040 0");
    EXPECT_FALSE(WindowPlace::read(""));
}

TEST_F(WideWindow, isLeftOnlyWhileMinimised)
{
    std::string told;
    window->left = [&] { told += "left "; };
    window->returned = [&] { told += "returned "; };
    // Two minimise events in a row tell "left" once. The maximise event after them already tells
    // "returned", so the restore that follows has nothing to add.
    for (Uint8 kind : {SDL_WINDOWEVENT_MAXIMIZED, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MINIMIZED,
                       SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_MAXIMIZED, SDL_WINDOWEVENT_RESTORED}) {
        post({.window = {.type = SDL_WINDOWEVENT, .event = kind}});
        EXPECT_EQ(window->isMinimised(), kind == SDL_WINDOWEVENT_MINIMIZED);
    }
    EXPECT_EQ(told, "left returned ");
}

} // namespace
