#pragma once

#include "engine/scene/Node.h"

/// Arranging the nodes of an event's screens.
namespace EventLayout {

/// The scale at which content of this size covers the window.
float getNodeScale(float contentHeight = 1560, float contentWidth = 1200);

/// Numbers the children at every level, from 1, as their z and their mark `FIndexZ`.
void setLocalZOrderRecursion(Node& node);
/// Moves nodes to another parent. They keep their place and size on the screen, and are drawn in the order
/// in which they were numbered.
void changeParentWithNoPositionChange(Node& node, Node& parent);
void changeNodeListParentWithNoPositionChange(const std::vector<Node*>& nodes, Node& parent);
/// The same, but the node keeps its own scale, times `factor`, and so takes on the new parent's.
void changeParentKeepingOwnScale(Node& node, Node& parent, float factor = 1);

/// Puts the children in a row, and shrinks the root when the row is wider than `maxWidth`. `align` is -1 for
/// left, 0 for the middle and 1 for right.
void adaptRootContent(Node& root, float maxWidth, float spacing = 0, int align = 0);
/// A centred row whose root shrinks from the scale that it has.
void shrinkRootContent(Node& root, float maxWidth, float spacing = 0);
/// The same as adaptRootContent() for a column, whose first child is the lowest.
void adaptRootContentVertical(Node& root, float maxHeight, float spacing = 0);

} // namespace EventLayout
