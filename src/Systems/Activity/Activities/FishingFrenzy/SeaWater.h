#pragma once

#include "engine/draw/Sprite.h"

/// What fills the sea besides fish: beams of light that sway down from the surface, weeds on the ground, and
/// rising bubbles.
class SeaWater : public Node {
public:
    SeaWater();

protected:
    void update(double seconds) override;
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    void drawBeams(Canvas& canvas, const Transform& world, Paint paint) const;
    void drawBubbles(Canvas& canvas, const Transform& world, Paint paint) const;

    Frame beam_, bubble_;
    double time_ = 0;
};
