#include "src/UI/RefreshTime.h"

#include "engine/scene/Node.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"

void runRefreshTimeAction(Node& node)
{
    Node& ticker = node.add(std::make_shared<Node>());
    ticker.mark("isForbidPause", true);
    ticker.run(
        forever(sequence(delay(1), call([] { EventCenter::pushEvent(EVENTNAMES::HEADER::REFRESH_TIME); }))));
}
