/*
 * Tells whether a touch lies on a node and turns nodes into things that can be tapped. The
 * rectangle tests all end in containsPointWithScale(), which differs between callers just in the
 * shares of the size it is given. The button helpers put their behaviour into the click and touch
 * handlers of a Button, while addClickEvent() builds a TouchHandler for a plain node and uses
 * containsPoint() both when the touch begins and when it ends.
 */
#include "src/UI/TouchTools.h"

#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"

// --- Hit tests ---

bool TouchTools::containsPoint(const Node& node, const Touch& touch)
{
    return containsPointWithScale(node, touch, {0, 0}, {1, 1});
}

bool TouchTools::containsPointWithAncor(const Node& node, const Touch& touch)
{
    // A node 100 wide at scale 1 is hit from -50 to 50.
    return containsPointWithScale(node, touch, {-0.5, -0.5}, {0.5, 0.5});
}

bool TouchTools::containsPointWithScale(const Node& node, const Touch& touch, Vec2 min, Vec2 max)
{
    Vec2 scale = node.worldScale();
    if (scale.x == 0 || scale.y == 0) return false; // every point would map to the origin
    Vec2 point = node.fromWorld(touch.position);
    // The point is in unscaled units but the limits are scaled: at scale 0.5 a node 100 wide is
    // hit from 0 to 50 of its own units.
    float width = node.width() * node.scale().x, height = node.height() * node.scale().y;
    return point.x >= width * min.x && point.x <= width * max.x && point.y >= height * min.y &&
           point.y <= height * max.y;
}

bool TouchTools::isPointInPolygon(Vec2 point, const std::vector<Vec2>& polygon)
{
    bool inside = false;
    // An empty polygon skips the loop and contains nothing, so the modulo never sees a zero size.
    for (size_t i = 0; i < polygon.size(); ++i) {
        Vec2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        // The first test drops horizontal edges, so the division never has a zero divisor. Because
        // it is strict on one side, a corner at exactly the point's height is not counted twice
        // where the outline passes through it.
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside;
}

bool TouchTools::polygonContainsPoint(const Node& node, const Touch& touch, const std::vector<Vec2>& polygon)
{
    return isPointInPolygon(node.fromWorld(touch.position), polygon);
}

bool TouchTools::checkDistance(Vec2 point, const std::vector<Vec2>& points, float threshold)
{
    // An empty list gives true, and so does a distance of exactly `threshold`.
    return std::ranges::none_of(points, [&](Vec2 other) { return (other - point).length() < threshold; });
}

// --- Buttons ---

void TouchTools::addBtnEvent(Button& button, std::function<void()> event)
{
    button.setSwallows(false);
    button.setClickMoves(5);
    button.onClick(std::move(event));
}

void TouchTools::addSwitchEvent(Button& button, std::function<void()> event)
{
    button.onClick([event = std::move(event)] {
        // Comes before the event, so the touches are told of the change before the event's own
        // code runs.
        Stage::shared().touches().onChange();
        event();
    });
}

void TouchTools::specialBtnFunc(Node& node, std::function<void()> event)
{
    auto* button = node.find<Button>("button");
    Node *normal = node.find("normal"), *press = node.find("press");
    if (!button || !normal || !press) return;
    // Handles, because the handlers below may still be called after a child is gone.
    auto showPressed = [normal = Handle<Node>(*normal), press = Handle<Node>(*press)](bool pressed) {
        if (normal) normal->setVisible(!pressed);
        if (press) press->setVisible(pressed);
    };
    // The mark is read anew at each touch and click, so clearing it between press and release also
    // stops the event.
    auto isEnabled = [node = Handle<Node>(node)] { return node && node->marks()["touchEnabled"].boolean(); };
    node.mark("touchEnabled", true);
    showPressed(false);
    button->onTouch([=](Button::Phase phase, const Touch&) {
        // A move keeps the current look; a phase other than Began brings the normal one back.
        if (phase != Button::Phase::Moved) showPressed(phase == Button::Phase::Began && isEnabled());
    });
    button->onClick([=] {
        if (isEnabled()) event();
    });
}

void TouchTools::addClickEvent(Node& node, Click click)
{
    // The node owns these handlers, and Touches keeps it alive while one of them runs.
    TouchHandler handler;
    handler.swallows = !click.isIgnoreSwallow;
    handler.began = [&node, click](const Touch& touch) {
        bool inside = containsPoint(node, touch);
        if (inside && click.down) click.down(node);
        // Claiming a touch that began outside is what lets `ended` hear of it and report the click
        // outside. In that case `up` runs without a `down` before it.
        return inside || click.clickOutEvent;
    };
    handler.cancelled = [&node, click](const Touch&) {
        if (click.up) click.up(node);
    };
    handler.ended = [&node, click](const Touch& touch) {
        // Runs ahead of the hit test, so if `up` restores the node's scale, the test below already
        // uses the restored size.
        if (click.up) click.up(node);
        bool inside = containsPoint(node, touch);
        if (inside && click.clickEvent) click.clickEvent(node);
        if (!inside && click.clickOutEvent) click.clickOutEvent();
    };
    node.setTouch(std::move(handler));
}
