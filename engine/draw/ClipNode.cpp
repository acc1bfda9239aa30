/*
 * Draws a node's children inside a shape. The visit clips to the shape's world bounds first, which
 * is all an upright plain box needs. For the other shapes the children go into one layer and the
 * shape into a second, and the second cuts the first before the result lands on the canvas.
 * Choosing a new kind of shape drops the one before, since drawing asks for a polygon first, then
 * a picture, then the box.
 */
#include "engine/draw/ClipNode.h"

#include "engine/draw/Canvas.h"

#include <cmath>

namespace {

/// Whether a box stays one whose sides run along the screen's.
bool isUpright(const Transform& t)
{
    auto none = [](float x, float y) { return std::fabs(x) < 1e-4f && std::fabs(y) < 1e-4f; };
    // Scaling and mirroring leave b and c at zero, a quarter turn leaves a and d at zero; either
    // way the clip rectangle is exactly the box.
    return none(t.b, t.c) || none(t.a, t.d);
}

} // namespace

void ClipNode::clipToBox()
{
    picture_ = {};
    polygon_.clear();
}

void ClipNode::clipToPicture(std::string_view picture, float threshold)
{
    clipToBox();
    picture_ = Sheets::picture(picture);
    threshold_ = threshold;
    if (size() == Size{}) setSize(picture_.size);
}

void ClipNode::clipToPolygon(std::vector<Vec2> points)
{
    clipToBox();
    polygon_ = std::move(points);
}

Rect ClipNode::bounds(const Transform& world) const
{
    if (polygon_.empty()) return world.bounds({0, 0, width(), height()});
    Vec2 low = world * polygon_[0], high = low;
    for (Vec2 point : polygon_) {
        point = world * point;
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void ClipNode::drawShape(Canvas& canvas, const Transform& world) const
{
    if (!polygon_.empty()) {
        std::vector<Vertex> corners;
        std::vector<uint16_t> indices;
        for (Vec2 point : polygon_) corners.push_back({world * point, {}, {}});
        // A fan around the first corner, which only fills convex shapes rightly: five corners give
        // 0 1 2, 0 2 3 and 0 3 4.
        for (uint16_t i = 2; i < corners.size(); ++i)
            indices.insert(indices.end(), {0, static_cast<uint16_t>(i - 1), i});
        canvas.triangles(nullptr, corners.data(), corners.size(), indices.data(), indices.size());
    } else if (picture_) {
        canvas.silhouette(picture_, world, picture_.keptIn(size()), threshold_);
    } else {
        canvas.fill(world, {0, 0, width(), height()}, {});
    }
}

void ClipNode::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    Paint own, forChildren;
    if (!isPainted(inherited, own, forChildren)) return;
    Transform world = parent * local();
    // An inverted shape shows what lies outside its bounds, so they cannot limit it. The current
    // clip is pushed again instead, to give the popClip below its match.
    canvas.pushClip(inverted_ ? canvas.visible() : bounds(world));
    bool isPlainBox = !inverted_ && !picture_ && polygon_.empty() && isUpright(world);
    if (canvas.visible().width <= 0 || canvas.visible().height <= 0) {
        // nothing of it can be seen
    } else if (isPlainBox) {
        visitChildren(canvas, world, forChildren);
    } else {
        // The children need a layer of their own, or the cut would also take away what was painted
        // before this node.
        canvas.pushLayer();
        visitChildren(canvas, world, forChildren);
        canvas.pushLayer();
        drawShape(canvas, world);
        canvas.popLayer({}, inverted_ ? Canvas::Blend::Erase : Canvas::Blend::Keep);
        canvas.popLayer();
    }
    canvas.popClip();
}
