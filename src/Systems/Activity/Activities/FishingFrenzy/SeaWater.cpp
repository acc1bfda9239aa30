/*
 * Draws light beams and bubbles straight onto the canvas and keeps the weeds as child nodes. No
 * beam or bubble is stored: its place is worked out in each draw from time_ and from fixed traits
 * of its index, so update has just to advance the clock and sway the weeds.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/SeaWater.h"

#include "engine/scene/Screen.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/Sea.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/WavyPicture.h"

#include <cmath>

namespace {

constexpr float kGround = -585; // the background's, which may lie below the screen

/// A number from 0 to 1 that always belongs to the same thing.
float traitOf(int thing, int trait)
{
    // The fraction of a large sine serves as a repeatable random number. Traits have to stay below
    // 12, or one thing's trait would equal another's; beams use 1 to 4 and bubbles 5 to 8.
    float number = std::sin(static_cast<float>(thing * 12 + trait) * 78.233f) * 43758.5f;
    return number - std::floor(number);
}

// Turns and scales, then moves to the point; stretch lengthens the picture along its own height.
Transform placed(Vec2 at, float degrees, float scale, float stretch = 1)
{
    float radians = degrees * 0.01745f, sine = std::sin(radians) * scale, cosine = std::cos(radians) * scale;
    return {cosine, sine, -sine * stretch, cosine * stretch, at.x, at.y};
}

} // namespace

SeaWater::SeaWater()
    : beam_(Sheets::picture(Sea::pictureOf("beam"))), bubble_(Sheets::picture(Sea::pictureOf("bubble")))
{
    setUpdating(true);
    constexpr struct {
        const char* picture;
        float x, scale;
    } kWeeds[] = {{"weed_1", -300, 1.1f},
                  {"weed_2", -232, 0.8f},
                  {"weed_1", 322, 1.25f},
                  {"weed_2", 258, 0.95f},
                  {"weed_1", 210, 0.7f}};
    for (const auto& [picture, x, scale] : kWeeds) {
        auto& weed = add(std::make_shared<WavyPicture>(Sea::pictureOf(picture), WavyPicture::Motion::Grow));
        weed.setName("weed");
        // Anchored at the foot, which the Grow motion leaves still, so the weed stays rooted in
        // the ground.
        weed.setAnchor(0.5f, 0);
        weed.setScale(scale);
        weed.setPosition(x, kGround);
    }
}

void SeaWater::update(double seconds)
{
    time_ += seconds;
    // The cast relies on the children being the weeds added in the constructor; a child of another
    // type would break it.
    for (const auto& weed : children())
        static_cast<WavyPicture&>(*weed).sway(static_cast<float>(seconds) * 0.2f);
}

void SeaWater::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    drawBeams(canvas, world, paint);
    drawBubbles(canvas, world, paint);
}

void SeaWater::drawBeams(Canvas& canvas, const Transform& world, Paint paint) const
{
    constexpr int kBeams = 7;
    for (int beam = 0; beam < kBeams; ++beam) {
        auto time = static_cast<float>(time_);
        float sway = std::sin(time * (0.16f + 0.1f * traitOf(beam, 1)) + 6 * traitOf(beam, 2));
        // Beams stand 120 apart, from -360 to 360, and start 30 above the screen so that their
        // upper ends stay hidden.
        Vec2 top{(static_cast<float>(beam) - 3) * 120 + 40 * sway, Screen::height() / 2 + 30};
        float scale = 1.3f + 1.2f * traitOf(beam, 3);
        Paint light = paint;
        // The factor swings between 0.06 and 0.5. It works on a copy, or each beam would dim the
        // next one.
        light.alpha *= 0.28f + 0.22f * std::sin(time * 0.5f + 9 * traitOf(beam, 4));
        canvas.sprite(beam_, world * placed(top, 12 * sway + 7 * (static_cast<float>(beam) - 3), scale, 1.5f),
                      {-beam_.size.width / 2, -beam_.size.height, beam_.size.width, beam_.size.height}, light,
                      Canvas::Blend::Add);
    }
}

void SeaWater::drawBubbles(Canvas& canvas, const Transform& world, Paint paint) const
{
    constexpr int kBubbles = 34;
    // The extra 120 puts 60 above and 60 below the screen, where a bubble can wrap round unseen.
    float height = Screen::height() + 120;
    for (int bubble = 0; bubble < kBubbles; ++bubble) {
        // The cube makes most bubbles small: a trait of 0.5 gives about 0.18, while the largest
        // come near 0.62.
        float size = 0.12f + 0.5f * std::pow(traitOf(bubble, 5), 3.f);
        // Larger bubbles rise faster, from about 51 to 96 points a second, and fmod sends them
        // back to the bottom.
        float risen =
            std::fmod(static_cast<float>(time_) * (40 + 90 * size) + height * traitOf(bubble, 6), height);
        float x = (traitOf(bubble, 7) - 0.5f) * Screen::width() +
                  14 * std::sin(risen * 0.02f + 6 * traitOf(bubble, 8));
        canvas.sprite(
            bubble_, world * placed({x, risen - height / 2}, 0, size),
            {-bubble_.size.width / 2, -bubble_.size.height / 2, bubble_.size.width, bubble_.size.height},
            paint);
    }
}
