/*
 * Moves nodes out of their parents into holders in another layer, and back again. lift records the
 * parent, the z and the later siblings, from which sendHome restores the old order. Before a
 * resize, sendHome runs at once and liftAgain follows through the scheduler, with the same records
 * and holders. Only putBack gives up both.
 */
#include "src/UI/LiftedNodes.h"

#include "engine/core/Clock.h"
#include "engine/core/Scheduler.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"

#include <utility>

LiftedNodes::LiftedNodes()
{
    auto stepAside = [this](const Value&) {
        sendHome();
        // The handle is checked because this object may be gone when the call comes.
        Scheduler::shared().after(0, [self = Handle(*this)] {
            if (self) self->liftAgain();
        });
    };
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::BEFORE_RESIZE, stepAside, *this);
}

Node& LiftedNodes::addHolder(Node& layer, Node& model, int z)
{
    Node& holder = layer.add(std::make_shared<Node>(), z);
    auto follow = [&holder, model = Handle<Node>(model)](double) {
        Vec2 outer = holder.parent()->worldScale();
        // A layer scaled to 0 would make the division below useless, so the holder keeps its last
        // place.
        if (!model || outer.x == 0 || outer.y == 0) return;
        holder.setPosition(holder.parent()->fromWorld(model->toWorld({})));
        // A model at world scale 0.5 in a layer at world scale 2 needs a holder at 0.25.
        holder.setScale(model->worldScale().x / outer.x, model->worldScale().y / outer.y);
    };
    follow(0);
    holder.run(eachFrame(follow));
    return holder;
}

void LiftedNodes::lift(Node& node, Node& layer)
{
    Node* home = node.parent();
    if (!home) return;
    Lifted lifted{.node = node, .home = *home, .holder = addHolder(layer, *home), .z = node.z(), .above = {}};
    bool isAbove = false;
    for (const auto& sibling : home->children()) {
        if (isAbove && sibling->z() == node.z()) lifted.above.push_back(sibling);
        isAbove = isAbove || sibling.get() == &node;
    }
    node.changeParent(*lifted.holder, false);
    lifted_.push_back(std::move(lifted));
    liftedAt_ = Clock::now();
}

void LiftedNodes::putBack()
{
    // This must come before the holders are removed, because the nodes still hang in them.
    sendHome();
    for (const Lifted& lifted : std::exchange(lifted_, {}))
        if (lifted.holder) lifted.holder->removeFromParent();
}

/// The last one first, so that each finds the siblings that it left.
void LiftedNodes::sendHome()
{
    // From siblings a, b, lifting b and then a leaves b out of a's record. Sending a home first
    // and then b gives a, b again.
    for (auto place = lifted_.rbegin(); place != lifted_.rend(); ++place) {
        const Lifted& lifted = *place;
        bool isUp = lifted.node && lifted.holder && lifted.node->parent() == lifted.holder.get();
        if (!isUp || !lifted.home) continue;
        lifted.node->changeParent(*lifted.home, false, lifted.z);
        for (const Handle<Node>& sibling : lifted.above)
            if (sibling) sibling->bringToFront();
    }
}

void LiftedNodes::liftAgain()
{
    for (const Lifted& lifted : lifted_)
        if (lifted.node && lifted.home && lifted.holder && lifted.node->parent() == lifted.home.get())
            lifted.node->changeParent(*lifted.holder, false);
}

bool LiftedNodes::isNew() const
{
    constexpr double kMoment = 0.45;
    return !lifted_.empty() && Clock::now() - liftedAt_ < kMoment;
}

std::vector<Node*> LiftedNodes::nodes() const
{
    std::vector<Node*> nodes;
    for (const Lifted& lifted : lifted_)
        if (lifted.node) nodes.push_back(lifted.node.get());
    return nodes;
}
