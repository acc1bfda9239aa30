/*
 * Works out how many design points the window shows and where the picture lies in it. The setters
 * store their value and call measure(), which tells the stage only when the visible height
 * changes. pixels() and fromWindow() are derived from that state on each call.
 */
#include "engine/scene/Screen.h"

#include "engine/scene/Stage.h"

#include <cmath>

namespace {

struct State {
    Size window{720, 1470};
    Screen::Fit fit = Screen::Fit::Width;
    float height = Screen::kDesignHeight, leastHeight = 0;
};

State& state()
{
    static State state;
    return state;
}

void measure()
{
    State& s = state();
    // A window of 1080 x 2400 gives 720 * 2400 / 1080 = 1600 points.
    float full = Screen::kDesignWidth * s.window.height / s.window.width;
    float height = s.fit == Screen::Fit::All ? Screen::kDesignHeight : std::max(full, s.leastHeight);
    if (height == s.height) return;
    s.height = height;
    Stage::shared().onResized();
}

} // namespace

float Screen::width()
{
    return kDesignWidth;
}

float Screen::height()
{
    return state().height;
}

void Screen::setWindow(int pixelsWide, int pixelsHigh)
{
    // At least one pixel each way, as both sizes are divided by.
    state().window = {static_cast<float>(std::max(1, pixelsWide)),
                      static_cast<float>(std::max(1, pixelsHigh))};
    measure();
}

void Screen::setFit(Fit fit)
{
    state().fit = fit;
    measure();
}

void Screen::setLeastHeight(float points)
{
    state().leastHeight = points;
    measure();
}

Size Screen::window()
{
    return state().window;
}

Rect Screen::pixels()
{
    Size window = state().window;
    // The tighter side decides. A 1000 x 1000 window with a least height of 1000 has scale 1: 720
    // x 1000 pixels, starting at x = 140.
    float scale = std::min(window.width / width(), window.height / height());
    Size used{std::round(width() * scale), std::round(height() * scale)};
    return {std::floor((window.width - used.width) / 2), std::floor((window.height - used.height) / 2),
            used.width, used.height};
}

Vec2 Screen::fromWindow(float x, float y)
{
    Rect area = pixels();
    // Window y runs down, design y runs up. Places beside the picture give points outside of it,
    // which Stage::draw() uses.
    return {(x - area.x) * width() / area.width, (area.top() - y) * height() / area.height};
}
