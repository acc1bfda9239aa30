/*
 * Turns every figure into coloured triangles when it is added, and sends them to the canvas one by
 * one when the node is drawn. Circles become polygons through round(), and lines and outlines
 * become quads; all of them end in polygon(), which alone fills the list. Later figures therefore
 * lie over earlier ones.
 */
#include "engine/draw/Shape.h"

#include <cmath>
#include <numbers>

namespace {

std::vector<Vec2> round(Vec2 center, float radius)
{
    // Larger circles get more corners, one per unit of radius within these limits: 40 gives 40
    // corners, 5 gives 12.
    int corners = std::clamp(static_cast<int>(radius), 12, 90);
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) {
        double angle = 2 * std::numbers::pi * i / corners;
        points.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return points;
}

Vec2 direction(Vec2 from, Vec2 to)
{
    float length = (to - from).length();
    // Two equal points have no direction; zero avoids a division by zero.
    return length > 0 ? (to - from) * (1 / length) : Vec2{};
}

} // namespace

void Shape::polygon(const std::vector<Vec2>& corners, Ink ink)
{
    // The fan fills convex polygons correctly. Fewer than three corners add nothing.
    for (size_t i = 2; i < corners.size(); ++i)
        triangles_.push_back({{corners[0], corners[i - 1], corners[i]}, ink});
}

void Shape::outline(const std::vector<Vec2>& corners, float thickness, Ink ink)
{
    size_t count = corners.size();
    std::vector<Vec2> reach; // from each corner to the outline's edge there
    for (size_t i = 0; i < count; ++i) {
        Vec2 in = direction(corners[(i + count - 1) % count], corners[i]);
        Vec2 out = direction(corners[i], corners[(i + 1) % count]);
        // Its length tells how sharp the turn is: squared it is 4 on a straight run, so the reach
        // is half the thickness, and 2 at a right angle, so the reach is 1.41 times that.
        Vec2 both = in + out;
        // A sharp corner would reach out without end.
        float stretch = 2 / std::max(0.5f, both.x * both.x + both.y * both.y);
        reach.push_back(Vec2{-both.y, both.x} * (thickness / 2 * stretch));
    }
    // Neighbouring quads share the two points at their common corner, so no gap opens there; the
    // last one leads back to the first corner.
    for (size_t i = 0; i < count; ++i) {
        size_t next = (i + 1) % count;
        polygon({corners[i] + reach[i], corners[i] - reach[i], corners[next] - reach[next],
                 corners[next] + reach[next]},
                ink);
    }
}

void Shape::line(Vec2 from, Vec2 to, float thickness, Ink ink)
{
    Vec2 ahead = direction(from, to) * (thickness / 2), side{-ahead.y, ahead.x};
    polygon({from + side, from - side, to - side, to + side}, ink);
}

void Shape::dot(Vec2 center, float radius, Ink ink)
{
    polygon(round(center, radius), ink);
}

void Shape::circle(Vec2 center, float radius, float thickness, Ink ink)
{
    outline(round(center, radius), thickness, ink);
}

void Shape::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    static const uint16_t corners[] = {0, 1, 2};
    for (const Triangle& triangle : triangles_) {
        const auto& [color, opacity] = triangle.ink;
        // An ink part of 255 leaves the node's paint as it is, and 0 removes it.
        auto share = [](float part, int of) { return part * static_cast<float>(of) / 255; };
        Paint own{share(paint.r, color.r), share(paint.g, color.g), share(paint.b, color.b),
                  share(paint.alpha, opacity), paint.grey};
        Vertex vertices[3];
        for (int i = 0; i < 3; ++i) vertices[i] = {world * triangle.corners[i], {}, own};
        canvas.triangles(nullptr, vertices, 3, corners, 3, blend_);
    }
}
