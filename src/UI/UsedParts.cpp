/*
 * Walks the tree below a node depth first and reports the visible parts with their boxes. The
 * transforms are multiplied on the way down, so a box is in the starting node's space however deep
 * the part lies.
 */
#include "src/UI/UsedParts.h"

#include "engine/draw/NineSlice.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

#include <algorithm>

namespace {

void visitBelow(const Node& node, const Transform& place,
                const std::function<void(const Node& part, const Rect& box)>& visit)
{
    for (const auto& child : node.children()) {
        // Skips the whole branch, as children of an invisible node cannot be seen either.
        if (!child->isVisible() || child->opacity() == 0) continue;
        Transform within = place * child->local();
        Rect box = within.bounds({0, 0, child->width(), child->height()});
        auto* label = dynamic_cast<const Label*>(child.get());
        // For a label the text alone decides: an empty one is not reported.
        bool isUsed = label ? !label->text().empty()
                            : child->clipsTouches() || dynamic_cast<const Button*>(child.get()) ||
                                  dynamic_cast<const NineSlice*>(child.get());
        // The width limit does not apply to labels, so a very wide text is still visited.
        if (isUsed && box.width > 0 && (label || box.width < Screen::kDesignWidth)) visit(*child, box);
        // What clips touches counts as one part, so its contents are not visited one by one.
        if (!child->clipsTouches()) visitBelow(*child, within, visit);
    }
}

} // namespace

void eachUsedPart(const Node& node, const std::function<void(const Node& part, const Rect& box)>& visit)
{
    visitBelow(node, {}, visit);
}
