#pragma once

#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyConfig.h"

/// A picture that moves like what it shows: it is drawn on a grid whose points sway.
class WavyPicture : public Sprite {
public:
    using Motion = FishingFrenzyConfig::Motion;

    WavyPicture(std::string_view picture, Motion motion) : Sprite(picture), motion_(motion) {}

    /// Moves it on, by turns of its wave.
    void sway(float turns) { phase_ += turns; }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    /// How far the point is pushed. Points are shares of the half picture, from its middle.
    Vec2 push(Vec2 point) const;

    Motion motion_;
    float phase_ = 0;
};
