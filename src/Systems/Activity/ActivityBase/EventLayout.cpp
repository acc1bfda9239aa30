/*
 * Arranges nodes by number, parent, scale and place. setLocalZOrderRecursion() has to run before
 * nodes change parents, because the mark it leaves is the z that they take along. The row and
 * column functions first add up the scaled sizes of the children, then scale the root, and then
 * place the children one after another.
 */
#include "src/Systems/Activity/ActivityBase/EventLayout.h"

#include "engine/scene/Screen.h"

float EventLayout::getNodeScale(float contentHeight, float contentWidth)
{
    // The larger ratio wins, so no edge stays bare: a window of 2400 by 1560 gives max(2, 1) = 2
    // with the default size.
    return std::max(Screen::width() / contentWidth, Screen::height() / contentHeight);
}

void EventLayout::setLocalZOrderRecursion(Node& node)
{
    auto children = node.children(); // setZ() reorders them
    int number = 0;
    for (const auto& child : children) {
        child->mark("FIndexZ", ++number);
        child->setZ(number);
        setLocalZOrderRecursion(*child);
    }
}

void EventLayout::changeParentWithNoPositionChange(Node& node, Node& parent)
{
    node.changeParent(parent, true, static_cast<int>(node.marks()["FIndexZ"].integer()));
}

void EventLayout::changeNodeListParentWithNoPositionChange(const std::vector<Node*>& nodes, Node& parent)
{
    for (Node* node : nodes)
        if (node) changeParentWithNoPositionChange(*node, parent);
}

void EventLayout::changeParentKeepingOwnScale(Node& node, Node& parent, float factor)
{
    // Read before the move, which changes the scale to keep the size on the screen.
    Vec2 own = node.scale();
    changeParentWithNoPositionChange(node, parent);
    node.setScale(own.x * factor, own.y * factor);
}

void EventLayout::adaptRootContent(Node& root, float maxWidth, float spacing, int align)
{
    auto widthOf = [](const Node& child) { return child.width() * child.scale().x; };
    // Starting at minus one gap leaves a gap only between children: three of 100 with spacing 10
    // give 320. Without children the sum is not above 0 and the root is left alone.
    float row = -spacing;
    for (const auto& child : root.children()) row += widthOf(*child) + spacing;
    if (row <= 0) return;

    float ratio = maxWidth / row;
    root.setScale(root.scale().x * ratio > 1 ? 1 : ratio);
    // With a root and maxWidth of 400 and a row of 300, the row starts at 0, 50 or 100 for an
    // align of -1, 0 or 1.
    float left = (root.width() - row + static_cast<float>(align) * (maxWidth - row)) / 2;
    for (const auto& child : root.children()) {
        child->setPosition(left + widthOf(*child) / 2, child->y());
        left += widthOf(*child) + spacing;
    }
}

void EventLayout::shrinkRootContent(Node& root, float maxWidth, float spacing)
{
    float before = root.scale().x;
    // Set to 1 so that the fit is worked out from the plain size; the old scale is multiplied in
    // afterwards. From 0.8, a row twice too wide ends at 0.4.
    root.setScale(1);
    adaptRootContent(root, maxWidth, spacing);
    root.setScale(before * root.scale().x);
}

void EventLayout::adaptRootContentVertical(Node& root, float maxHeight, float spacing)
{
    auto heightOf = [](const Node& child) { return child.height() * child.scale().y; };
    float column = -spacing;
    for (const auto& child : root.children()) column += heightOf(*child) + spacing;
    if (column <= 0) return;

    float ratio = maxHeight / column;
    root.setScale(root.scale().y * ratio > 1 ? 1 : ratio);
    float bottom = (root.height() - column) / 2;
    for (const auto& child : root.children()) {
        child->setPosition(child->x(), bottom + heightOf(*child) / 2);
        bottom += heightOf(*child) + spacing;
    }
}
