#include "src/Systems/CommonUI/ClockNode.h"

#include "src/Common/ClassRegistry.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// For layouts that put a clock on one of their nodes.
class ClockCtrl : public MRControllerBase {
public:
    void initUI() override { ClockNode::addTo(getRoot()); }
};

const auto clockNodeEntry = ClassRegistry::entryOf<ClockCtrl>("Systems/CommonUI/ClockCtrl");

constexpr double kHour = 12; // seconds in which the long hand goes round

} // namespace

ClockNode::ClockNode()
{
    setName("common_clock_node");
    CreatorUITools::getInstance().createUi("commonUi/ui/clock_node", *this);
    need("sprt_1").run(forever(rotateBy(kHour, 360)));
    need("sprt_2").run(forever(rotateBy(kHour * 12, 360)));
}

ClockNode& ClockNode::addTo(Node& parent, Vec2 position, float scale)
{
    ClockNode& clock = parent.add(std::make_shared<ClockNode>());
    clock.setPosition(position);
    clock.setScale(scale);
    return clock;
}
