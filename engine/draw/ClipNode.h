#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

/// Shows its children only within a shape: its own box, the solid parts of a picture, or a polygon.
class ClipNode : public Node {
public:
    void clipToBox();
    /// The picture fills the node's box; a node without a size takes the picture's. Solid is what has an
    /// alpha above the threshold (0..1).
    void clipToPicture(std::string_view picture, float threshold = 0.5f);
    /// A convex polygon in the node's own space.
    void clipToPolygon(std::vector<Vec2> points);
    /// Shows what lies outside the shape instead.
    void setInverted(bool inverted) { inverted_ = inverted; }

    bool clipsTouches() const override { return !inverted_ && polygon_.empty(); }
    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

private:
    Rect bounds(const Transform& world) const;
    void drawShape(Canvas& canvas, const Transform& world) const;

    Frame picture_;
    float threshold_ = 0;
    std::vector<Vec2> polygon_;
    bool inverted_ = false;
};
