/*
 * Tells whether a tap falls where something tappable has just closed. onClose() gathers the
 * rectangles and the time, remember() stores them unless the player's own tap came shortly before,
 * and isLate() compares a tap with that one record for a second.
 */
#include "engine/scene/LateTap.h"

#include "engine/core/Asked.h"
#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

#include <algorithm>

namespace {

struct Closed {
    double at = -1; // on the clock
    std::vector<Rect> places;

    bool contains(Vec2 position) const
    {
        return std::ranges::any_of(places,
                                   [position](const Rect& place) { return place.contains(position); });
    }
};

/// Who has just tapped there has closed it, or waits for what he has set off, such as the flight of a prize.
void remember(Closed closed)
{
    constexpr double kAnswer = 5;
    const Touches& touches = Stage::shared().touches();
    // A tap at 97 in a place that closes at 100 is 3 seconds old, so the closing is not recorded
    // and the former record stays.
    bool hasTapped = closed.contains(touches.touchedWhere()) && closed.at - touches.touchedAt() < kAnswer;
    if (!Asked::now() && !hasTapped) Singles::get<Closed>() = std::move(closed);
}

void addTappable(const Node& node, std::vector<Rect>& places)
{
    for (const auto& child : node.children()) {
        // Skips the whole branch below a hidden child.
        if (!child->isVisible()) continue;
        if (child->touch()) places.push_back(child->world().bounds({0, 0, child->width(), child->height()}));
        addTappable(*child, places);
    }
}

} // namespace

void LateTap::onClose()
{
    remember({Clock::now(), {Screen::bounds()}});
}

void LateTap::onClose(const Node& closed)
{
    std::vector<Rect> places{closed.world().bounds({0, 0, closed.width(), closed.height()})};
    addTappable(closed, places);
    remember({Clock::now(), std::move(places)});
}

bool LateTap::isLate(Vec2 position)
{
    constexpr double kMoment = 1;
    const Closed& closed = Singles::get<Closed>();
    // `at` is below 0 until a first closing is stored.
    return closed.at >= 0 && Clock::now() - closed.at < kMoment && closed.contains(position);
}
