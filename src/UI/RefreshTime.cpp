/*
 * Adds a child that pushes the server's time, divided by 1000 and rounded down, first after one
 * second; its mark makes ThemePause pass it by.
 */
#include "src/UI/RefreshTime.h"

#include "engine/scene/Node.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"

#include <cmath>

void runRefreshTimeAction(Node& node)
{
    Node& ticker = node.add(std::make_shared<Node>());
    ticker.mark("isForbidPause", true);
    auto tell = [] {
        EventCenter::pushEvent(EVENTNAMES::HEADER::REFRESH_TIME,
                               {{"current_time", std::floor(ServerClock::getServerTime() / 1000)}});
    };
    ticker.run(forever(sequence(delay(1), call(tell))));
}
