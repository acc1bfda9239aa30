/*
 * Fits a window's picture onto a display, turns its place into text and back, and moves it when
 * the displays no longer hold it. The area's size leaves out the title bar, so room() takes that
 * height off the display before anything is fitted. Both first() and within() hand their size to
 * inMiddle(), which centres it.
 */
#include "engine/scene/WindowPlace.h"

#include "engine/core/Text.h"
#include "engine/scene/Screen.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr float kTitleBar = 40;

/// The largest picture that a window on this display can have.
Size room(const Rect& display)
{
    return {display.width, display.height - kTitleBar};
}

} // namespace

WindowPlace WindowPlace::inMiddle(const Rect& display, Size size)
{
    const Size most = room(display);
    // The 1 keeps small pictures from growing. In a room of 1000 by 800, a picture of 2000 by 800
    // gets 0.5 and becomes 1000 by 400.
    const float fit = std::min({1.0f, most.width / size.width, most.height / size.height});
    size = {size.width * fit, size.height * fit};
    return {{display.x + (most.width - size.width) / 2, display.y + (most.height - size.height) / 2,
             size.width, size.height}};
}

WindowPlace WindowPlace::first(const Rect& display, float widestShape)
{
    const float height = room(display).height;
    const float narrow = height * Screen::kDesignWidth / Screen::kDesignHeight;
    // The clamp needs widestShape to be no less than the design's width divided by its height.
    return inMiddle(display, {std::clamp(Screen::kDesignWidth, narrow, height * widestShape), height});
}

std::optional<WindowPlace> WindowPlace::read(const std::string& text)
{
    int x, y, width, height, isMaximised;
    int count = sscanf(text.c_str(), "%d %d %d %d %d", &x, &y, &width, &height, &isMaximised);
    if (count != 5 || width <= 0 || height <= 0) return {};
    auto points = [](int number) { return static_cast<float>(number); };
    return WindowPlace{{points(x), points(y), points(width), points(height)}, isMaximised != 0};
}

std::string WindowPlace::text() const
{
    return format("%.0f %.0f %.0f %.0f %d", area.x, area.y, area.width, area.height, isMaximised);
}

WindowPlace WindowPlace::within(const std::vector<Rect>& displays) const
{
    // The middle of the upper edge decides which display the window belongs to.
    const Vec2 titleBar{area.center().x, area.y};
    auto own = std::ranges::find_if(displays, [&](const Rect& each) { return each.contains(titleBar); });
    const bool isGone = own == displays.end();
    if (!isGone && own->intersection(area) == area) return *this;
    const Rect& display = isGone ? displays.front() : *own;
    const Size most = room(display);
    const Size size{std::min(area.width, most.width), std::min(area.height, most.height)};
    WindowPlace place = inMiddle(display, size);
    if (!isGone) {
        place.area.x = std::clamp(area.x, display.x, display.x + most.width - size.width);
        // The upper edge needs no limit, as this display contains the point at area.y.
        place.area.y = std::min(area.y, display.y + most.height - size.height);
    }
    place.isMaximised = isMaximised;
    return place;
}
