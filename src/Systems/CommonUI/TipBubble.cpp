/*
 * Shows one timed bubble per parent, replacing an earlier one that is still up.
 */
#include "src/Systems/CommonUI/TipBubble.h"

#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

Node& TipBubble::show(Node& parent, std::string_view layout, Vec2 point)
{
    constexpr double kShown = 3, kFade = 0.2;
    constexpr int kAboveSiblings = 5;
    // The name is how this call finds the earlier bubble, so setName() below must use the same
    // one.
    if (Node* earlier = parent.find("bubble_tip")) earlier->removeFromParent();
    Node& bubble = parent.add(std::make_shared<Node>(), kAboveSiblings);
    bubble.setName("bubble_tip");
    bubble.setPosition(point);
    ActionTools::scaleShow(bubble);
    bubble.run(sequence(delay(kShown), fadeOut(kFade), removeSelf()));
    return bubble.add(CreatorUITools::getInstance().createUi(layout));
}
