#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

/// A trail behind the moving node, which narrows and fades.
class MotionStreak : public Node {
public:
    /// The position is sampled every `minSegment` points. The picture's upper edge lies at the trail's end.
    MotionStreak(double fadeSeconds, float minSegment, float width, Color color, std::string_view texture);

    void setBlend(Canvas::Blend blend) { blend_ = blend; }
    /// Clears the trail, for a node that was put elsewhere.
    void reset() { way_.clear(); }

protected:
    void onEnter() override { reset(); }
    void update(double seconds) override;
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    struct Step {
        Vec2 place; // in the world
        float left; // 1 when fresh, gone at 0
    };

    std::vector<Step> way_; // the oldest first
    float fadeSeconds_, minSegment_, width_;
    Frame frame_;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
};
