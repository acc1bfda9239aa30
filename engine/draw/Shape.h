#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

/// Polygons, lines and circles in the node's space: for stencils, brushes and showing what is going on.
/// The node's own colour tints them all.
class Shape : public Node {
public:
    struct Ink {
        Color color;
        int opacity = 255;
    };

    /// A filled polygon, drawn as a triangle fan from the first corner.
    void polygon(const std::vector<Vec2>& corners, Ink ink);
    /// A closed outline.
    void outline(const std::vector<Vec2>& corners, float thickness, Ink ink);
    void line(Vec2 from, Vec2 to, float thickness, Ink ink);
    /// A filled circle.
    void dot(Vec2 center, float radius, Ink ink);
    void circle(Vec2 center, float radius, float thickness, Ink ink);
    void clear() { triangles_.clear(); }

    void setBlend(Canvas::Blend blend) { blend_ = blend; }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    struct Triangle {
        Vec2 corners[3];
        Ink ink;
    };

    std::vector<Triangle> triangles_;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
};
