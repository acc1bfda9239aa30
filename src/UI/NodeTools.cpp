/*
 * Helpers that keep no state: some walk a tree from parent to child, some convert between a node's
 * space, its parent's and the world's, and some make nodes and hand them over or add them. A
 * node's position is a point in its parent's space, while its own space is measured from its
 * anchor.
 */
#include "src/UI/NodeTools.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"

#include <climits>
#include <cmath>
#include <numbers>

// --- Trees ---

void NodeTools::tintNode(Node& node, Color color)
{
    node.setColor(color);
    for (const auto& child : node.children()) tintNode(*child, color);
}

void NodeTools::dimNode(Node& node, bool dim)
{
    node.setColor(dim ? Color{115, 115, 115} : Color{});
}

void NodeTools::setEnableRecursiveCascading(Node& node, bool enable)
{
    // The mark shields the node and everything below it, even when the walk starts at this node.
    if (node.marks()["unchanged"]) return;
    node.setCascade(enable, enable);
    for (const auto& child : node.children()) setEnableRecursiveCascading(*child, enable);
}

void NodeTools::stopAllActions(Node& node)
{
    node.stopAll();
    // Only children are asked for the mark, so the node passed in is stopped whatever its own mark
    // says. A child that is skipped keeps its whole subtree running.
    for (const auto& child : node.children())
        if (child->marks()["stopTag"].text() != "ignore") stopAllActions(*child);
}

// --- Positions ---

void NodeTools::changeAnchor(Node& node, std::optional<float> anchorX, std::optional<float> anchorY)
{
    Vec2 before = node.anchor();
    node.setAnchor(anchorX.value_or(before.x), anchorY.value_or(before.y));
    Vec2 shift = node.anchor() - before;
    // Moves the node along with its anchor, so that it stays where it is seen. Unscaled and
    // unturned, 100 wide and at x = 10, it goes to x = 60 when its anchor goes from 0 to 0.5.
    node.setPosition(node.position() + Vec2{shift.x * node.width(), shift.y * node.height()});
}

Vec2 NodeTools::getWorldPos(const Node& node)
{
    return node.parent() ? node.parent()->toWorld(node.position()) : Vec2{};
}

Vec2 NodeTools::toNodePos(const Node& node, const Node& reference, Vec2 offset)
{
    // The offset is added after the conversion, so it counts in the space of node, not in the
    // world's.
    return reference.parent() ? node.fromWorld(getWorldPos(reference)) + offset : Vec2{};
}

Vec2 NodeTools::getGlobalPosWithPoint(const Node& node, Vec2 anchor)
{
    // For a node of 100 by 40 anchored in its middle, the anchor {1, 1} gives the point (50, 20)
    // of its own space.
    Vec2 shift = anchor - node.anchor();
    return node.toWorld({shift.x * node.width(), shift.y * node.height()});
}

// --- Ready-made nodes ---

std::shared_ptr<Shape> NodeTools::drawNodeRoundRect(Rect rect, float borderWidth, float radius,
                                                    Shape::Ink border, Shape::Ink fill)
{
    constexpr int kSegments = 100; // of each corner
    // The distance from the middle to the centres of the corner arcs: 200 by 100 with radius 20
    // gives 80 and 30.
    Vec2 reach{std::abs(rect.width) / 2 - radius, std::abs(rect.height) / 2 - radius};
    std::vector<Vec2> points;
    // It goes 2, 1, 0, -1, so the first arc, at the top left, runs from 180 to 90 degrees and the
    // others follow clockwise.
    double quarters = 2; // the angle at which a corner's arc begins
    for (Vec2 side : {Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, -1}}) {
        Vec2 center = rect.center() + Vec2{side.x * reach.x, side.y * reach.y};
        for (int i = 0; i <= kSegments; ++i) {
            double angle = (quarters - static_cast<double>(i) / kSegments) * std::numbers::pi / 2;
            points.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
        --quarters;
    }
    // The outline needs a direction between neighbours, and arcs of radius 0 or without a side between them
    // repeat points.
    auto same = [](Vec2 a, Vec2 b) { return (a - b).length() < 1e-3f; };
    points.erase(std::unique(points.begin(), points.end(), same), points.end());
    // std::unique compares only neighbours in the list, so the closing pair is checked here. With
    // radius 0, the 404 points of a plain rectangle come down to 4.
    if (same(points.front(), points.back())) points.pop_back();

    auto shape = std::make_shared<Shape>();
    if (fill.opacity > 0) shape->polygon(points, fill);
    shape->outline(points, borderWidth, border);
    return shape;
}

ProgressBar& NodeTools::createCircleLoadingBar(std::string_view background, std::string_view loading,
                                               std::string_view foreground, Node& parent, Vec2 position)
{
    // The z values 1, 2 and 3 keep the ring between the two pictures, whatever the order in which
    // they are added.
    if (!background.empty()) parent.add(std::make_shared<Sprite>(background), 1).setPosition(position);
    if (!foreground.empty()) parent.add(std::make_shared<Sprite>(foreground), 3).setPosition(position);
    auto& ring = parent.add(std::make_shared<ProgressBar>(loading), 2);
    ring.setRadial();
    ring.setPosition(position);
    return ring;
}

void NodeTools::addTips(std::string_view text)
{
    Scene* scene = Stage::shared().scene();
    if (!scene) return;
    auto& tip = scene->add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 12), INT_MAX);
    tip.setText(text);
    tip.setScale(3);
    tip.setColor({0, 255, 0});
    tip.setPosition(Screen::width() / 2, Screen::height() / 3);
    // The tip rises from a third of the screen's height to two thirds, and removes itself after
    // 5.5 seconds.
    tip.run(sequence(moveBy(0.5, {0, Screen::height() / 3}), delay(5), removeSelf()));
}
