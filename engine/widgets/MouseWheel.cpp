/*
 * Finds the topmost node under the pointer that takes touches, in the overlay first and then in
 * the scene, and climbs from there through its parents to a view or listener for the wheel.
 */
#include "engine/widgets/MouseWheel.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace {

struct Listener : Component {
    std::function<void(int notches)> turned;
};

/// The topmost node at the position that scrolls or swallows touches. Touch handlers are not called, since
/// they would act on it.
Node* underPointer(Node* node, Vec2 position)
{
    if (!node || !node->isVisible()) return nullptr;
    bool isInside = node->containsWorld(position);
    if (node->clipsTouches() && !isInside) return nullptr;
    // Backwards, so that of overlapping children the later one is found first.
    for (auto child = node->children().rbegin(); child != node->children().rend(); ++child)
        if (Node* found = underPointer(child->get(), position)) return found;
    const TouchHandler* handler = node->touch();
    // A scroll view counts even if it lets touches through.
    bool takes = handler && handler->began && (handler->swallows || dynamic_cast<ScrollView*>(node));
    bool isShield = node->size() == Size{} && !dynamic_cast<Button*>(node); // takes touches anywhere
    return takes && (isInside || isShield) ? node : nullptr;
}

} // namespace

void MouseWheel::listen(Node& node, std::function<void(int notches)> turned)
{
    node.attach(std::make_shared<Listener>()).turned = std::move(turned);
}

void MouseWheel::turn(Vec2 position, int notches)
{
    if (!Screen::bounds().contains(position)) return;
    Node* node = underPointer(&Stage::shared().overlay(), position);
    if (!node) node = underPointer(Stage::shared().scene(), position);
    ScrollView* chosen = nullptr;
    for (; node; node = node->parent()) {
        // The listener nearest to the found node wins, unless a horizontal view further in was
        // already chosen.
        if (const auto* listener = node->component<Listener>(); listener && !chosen)
            return listener->turned(notches);
        auto* view = dynamic_cast<ScrollView*>(node);
        // Views that are disabled or have nothing to scroll are passed over, so an outer one can
        // turn.
        if (!view || !view->isEnabled() || view->range() <= 0) continue;
        if (view->axis() == ScrollView::Axis::Vertical) return view->turnWheel(notches);
        // The innermost horizontal view is kept in case no vertical one follows.
        if (!chosen) chosen = view;
    }
    if (chosen) chosen->turnWheel(notches);
}
