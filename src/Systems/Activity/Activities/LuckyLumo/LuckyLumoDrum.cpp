/*
 * Stacks the drum's back, eleven balls and its front in this order, so that the balls appear
 * inside the glass. setWhirling only flips a flag; moveBalls runs each frame, eases wildness_
 * towards the flag and blends every ball between its resting place and its flight.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoDrum.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

#include <cmath>

namespace {

constexpr Vec2 kGlobe{0, 38}; // its middle, from that of the picture
/// Where the balls lie, from the globe's middle.
constexpr Vec2 kBallsAtRest[] = {{-34, -8}, {36, -10},   {-122, -30}, {124, -32},  {-70, -52}, {68, -54},
                                 {0, -72},  {-104, -96}, {102, -98},  {-38, -128}, {34, -130}};
constexpr size_t kBallPictures = 5;

} // namespace

LuckyLumoDrum::LuckyLumoDrum(const MiniGameController& raffle)
{
    auto addPart = [&](const std::string& name) {
        return &add(std::make_shared<Sprite>(raffle.getPicturePath(name + ".png")));
    };
    addPart("drum_back");
    // The five pictures are used in turn, so the sixth ball shows ball_1 again.
    for (size_t i = 0; i < std::size(kBallsAtRest); ++i)
        balls_.push_back(addPart(format("ball_%d", static_cast<int>(i % kBallPictures) + 1)));
    addPart("drum_front");
    // Zero seconds put the balls at rest at once, before the first frame.
    moveBalls(0);
    run(eachFrame([this](double seconds) { moveBalls(seconds); }));
}

/// In flight, each ball has a rosette of its own.
void LuckyLumoDrum::moveBalls(double seconds)
{
    constexpr float kChange = 0.9f, kSpeed = 3.4f, kReach = 138;
    auto passed = static_cast<float>(seconds);
    // At 0.9 a second, a full change takes about 1.1 seconds in either direction.
    wildness_ = std::clamp(wildness_ + (isWhirling_ ? kChange : -kChange) * passed, 0.f, 1.f);
    // At rest the angle stands still, and the next flight goes on from there.
    turned_ += kSpeed * passed * wildness_;
    for (size_t i = 0; i < balls_.size(); ++i) {
        auto number = static_cast<float>(i);
        float angle = turned_ * (1 + 0.13f * number) + number * 2.4f;
        float distance = kReach * std::abs(std::cos(turned_ * (0.7f + 0.09f * number) + number));
        Vec2 flight{distance * std::cos(angle), distance * std::sin(angle)};
        balls_[i]->setPosition(kGlobe + kBallsAtRest[i] * (1 - wildness_) + flight * wildness_);
        balls_[i]->setRotation(wildness_ * angle * 40);
    }
}
