#include "engine/scene/LateTap.h"

#include "engine/core/Asked.h"
#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

namespace {

struct Closed {
    double at = -1; // on the clock
    Rect place;
};

/// Who has just tapped there has closed it, or waits for what he has set off, such as the flight of a prize.
void remember(const Rect& place)
{
    constexpr double kAnswer = 5;
    const Touches& touches = Stage::shared().touches();
    bool hasTapped = place.contains(touches.touchedWhere()) && Clock::now() - touches.touchedAt() < kAnswer;
    if (!Asked::now() && !hasTapped) Singles::get<Closed>() = {Clock::now(), place};
}

} // namespace

void LateTap::onClose()
{
    remember(Screen::bounds());
}

void LateTap::onClose(const Node& tapped)
{
    remember(tapped.world().bounds({0, 0, tapped.width(), tapped.height()}));
}

bool LateTap::isLate(Vec2 position)
{
    constexpr double kMoment = 1;
    const Closed& closed = Singles::get<Closed>();
    return closed.at >= 0 && Clock::now() - closed.at < kMoment && closed.place.contains(position);
}
