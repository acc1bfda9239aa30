#pragma once

#include "engine/draw/Sprite.h"

/// A picture seen through water that is touched: a screen's copy in a render target, or any other picture.
class Ripple : public Sprite {
public:
    enum class Kind {
        Rubber, // the whole circle swings at once
        Gel,    // waves run outwards
        Water   // the same, and grow weaker on their way
    };
    struct Wave {
        Vec2 center; // in the picture
        Kind kind = Kind::Water;
        double strength = 4;
        double radius = 800;
        double lifespan = 2;
        double cycle = 0.25; // seconds from crest to crest
    };

    Ripple() { setUpdating(true); }
    void addWave(Wave wave);

protected:
    void update(double seconds) override;
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    struct Running {
        Wave wave;
        double passed = 0;
    };
    /// How far the picture is pushed away at this point.
    Vec2 push(Vec2 point) const;
    /// What is seen at this point.
    Vertex look(Vec2 place, const Paint& paint) const;

    std::vector<Running> waves_;
};
