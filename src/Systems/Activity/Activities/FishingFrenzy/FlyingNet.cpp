/*
 * Moves a net frame by frame until it meets a fish, reports that one hit and removes itself. While
 * its target is in sight it aims anew each frame; once the target is lost it keeps its last
 * course, turns at the screen's edges and takes whichever fish it meets.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FlyingNet.h"

#include "engine/scene/Screen.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/Sea.h"

#include <cmath>
#include <numbers>

FlyingNet::FlyingNet(const Sea& sea, Vec2 from, Vec2 at, const SeaFish* target, bool isDouble,
                     std::function<void(SeaFish&)> hit)
    : Sprite(Sea::pictureOf("bullet")), sea_(sea), target_(target ? target->uid() : 0), hit_(std::move(hit))
{
    setName("flying_net");
    setUpdating(true);
    setPosition(from);
    if (isDouble) setColor(Color::hex(0xFF9A9A));
    aimAt(at);
}

void FlyingNet::aimAt(Vec2 point)
{
    constexpr float kSpeed = 1500;
    Vec2 distance = point - position();
    // A distance near zero gives no usable direction, so the net then goes straight up.
    way_ = distance.length() > 1 ? distance * (kSpeed / distance.length()) : Vec2{0, kSpeed};
    // With x first, the angle is measured clockwise from straight up: a way of (1500, 0) gives 90
    // degrees.
    setRotation(std::atan2(way_.x, way_.y) * 180 / std::numbers::pi_v<float>);
}

void FlyingNet::update(double seconds)
{
    SeaFish* target = target_ ? sea_.find(target_) : nullptr;
    if (target && !target->isInSight()) target = nullptr;
    if (!target) target_ = 0;
    if (target) aimAt(target->position());
    auto passed = static_cast<float>(seconds);
    // Includes this frame's step, so the net cannot leap over its target: at 1/60 s the step is
    // 25, and a radius of 40 adds 20.
    bool arrives =
        target && (target->position() - position()).length() <= way_.length() * passed + target->radius() / 2;
    setPosition(position() + way_ * passed);
    SeaFish* met = target ? (arrives ? target : nullptr) : sea_.fishAt(position());
    if (!met) return turnAtEdges();
    hit_(*met);
    removeFromParent();
}

void FlyingNet::turnAtEdges()
{
    Vec2 edge{Screen::width() / 2, Screen::height() / 2};
    // Turns only a net that is still heading outwards; one already on its way back would otherwise
    // flip every frame.
    Vec2 turned{std::abs(x()) > edge.x && x() * way_.x > 0 ? -way_.x : way_.x,
                std::abs(y()) > edge.y && y() * way_.y > 0 ? -way_.y : way_.y};
    if (turned != way_) aimAt(position() + turned);
}
