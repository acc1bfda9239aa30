/*
 * Sets a node's x from its parent's width and the `right` setting, and leaves y alone.
 */
#include "src/UI/CreatorUI/CreatorWidget.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/DataFile.h"

#include <cmath>

static const auto creatorWidgetEntry = ClassRegistry::entryOf<CreatorWidget>("UI/CreatorUI/CreatorWidget");

void CreatorWidget::reload()
{
    Node& own = node();
    if (!own.parent() || !getConfig()["right"].isNumber()) return;
    float edge = own.parent()->width() - dataFile::length(getConfig()["right"]);
    float width = own.width() * std::fabs(own.scale().x);
    // With a parent 500 wide, `right` 20, width 100 and anchor 0.5, x is 480 - 50 = 430.
    own.setPosition(edge - (1 - own.anchor().x) * width, own.y());
}
