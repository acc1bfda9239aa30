/*
 * Every way off the screen ends in onExit: finish and abandon empty the callback before they
 * remove the node, so onExit finds nothing left to run, while another removal makes it schedule
 * finish for the next frame.
 */
#include "src/Systems/ActivitySidebar/TipItems/FlyingNode.h"

FlyingNode::FlyingNode(Kind kind, Node& icon, Once<> callback)
    : kind_(kind), icon_(icon), callback_(std::move(callback))
{
    setName("fly_in");
    mark("isForbidPause", true);
}

std::vector<FlyingNode*> FlyingNode::waitingIn(const Node& layer, Kind kind)
{
    std::vector<FlyingNode*> waiting;
    for (const auto& child : layer.children())
        if (auto* flight = dynamic_cast<FlyingNode*>(child.get());
            flight && flight->kind_ == kind && flight->isWaiting_)
            waiting.push_back(flight);
    return waiting;
}

void FlyingNode::setOff()
{
    isWaiting_ = false;
    waited();
}

void FlyingNode::finish()
{
    // Copied first, since abandon empties the member and may release this node.
    Once<> callback = callback_;
    abandon();
    callback();
}

void FlyingNode::abandon()
{
    callback_ = {};
    removeFromParent();
}

void FlyingNode::onExit()
{
    setOff();
    if (!callback_.waiting()) return;
    Scheduler::shared().after(0, [self = Handle(*this).lock(), icon = icon_.lock()] { self->finish(); });
}
