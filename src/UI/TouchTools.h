#pragma once

#include "engine/scene/Node.h"

class Button;

/// Hit tests for touch handlers, and ways to make a node tappable. For a plain button see Button::onClick,
/// for any other handler Node::setTouch.
namespace TouchTools {

// --- Hit tests ---
// They take the touch into the node's own space and compare it with the node's size times its scale, borders
// included. So the area of a scaled node differs from what is drawn; for the drawn box use
// Node::containsWorld.

/// The area begins at the node's origin.
bool containsPoint(const Node& node, const Touch& touch);
/// The area is centred on the node's origin.
bool containsPointWithAncor(const Node& node, const Touch& touch);
/// The area reaches from `min` to `max`, which are shares of the size.
bool containsPointWithScale(const Node& node, const Touch& touch, Vec2 min = {0.1, 0.25},
                            Vec2 max = {0.75, 0.82});

/// Even-odd rule; the last corner is joined to the first.
bool isPointInPolygon(Vec2 point, const std::vector<Vec2>& polygon);
/// The polygon is given in the node's space.
bool polygonContainsPoint(const Node& node, const Touch& touch, const std::vector<Vec2>& polygon);
/// True when none of the points is nearer than `threshold`.
bool checkDistance(Vec2 point, const std::vector<Vec2>& points, float threshold);

// --- Buttons ---

/// For a button over something that is dragged: touches also reach the nodes below, and one that moved more
/// than five times is no tap.
void addBtnEvent(Button& button, std::function<void()> event);
/// For a button that turns something on and off: a double click does so once.
void addSwitchEvent(Button& button, std::function<void()> event);
/// Makes a button of a node with the children "button", "normal" and "press", of which the last two are shown
/// in turn. Clearing the node's mark `touchEnabled` disables it. Does nothing when a child is missing.
void specialBtnFunc(Node& node, std::function<void()> event);

struct Click {
    std::function<void(Node&)> clickEvent; // the touch ended inside
    std::function<void(Node&)> down, up;   // for a pressed look
    bool isIgnoreSwallow = false;          // nodes below get the touch too
    std::function<void()> clickOutEvent;   // the touch ended outside; with this, the node takes every touch
};
/// Makes any node tappable, in the area of containsPoint().
void addClickEvent(Node& node, Click click);

} // namespace TouchTools
