/*
 * Moves one creature through a cycle of resting, crossing and being caught. swim drives it:
 * without a way it counts the rest down and calls setOut, otherwise it advances passed_, bends the
 * picture, and lets follow place it and look decide whether it is in sight. An empty way_ means
 * rest and a non-empty name means that it can be caught, so both have to change together with the
 * visible state. While isCaught_ is set, swim stands back and the actions of endCaught own the
 * scale.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/SeaFish.h"

#include "engine/core/Random.h"
#include "engine/scene/Screen.h"

#include <cmath>
#include <numbers>

using namespace FishingFrenzyConfig;

namespace {

constexpr float kEye = 1270; // how far the viewer is from the sea's front, on the scale of the depths
constexpr Color kDeepWater = {110, 170, 235};

// Counts from 1, so the uid 0 of a fish that has not yet set out belongs to none under way.
int nextUid()
{
    static int uid = 0;
    return ++uid;
}

/// Small fish take the straight and the curved ways, giants also the long ones, and the others go straight
/// across.
bool takesWay(const Fish& fish, const Behavior& way)
{
    if (fish.set >= Crab) return way.type >= 4;
    return fish.set == Giant ? way.type == 2 || way.type == 3 : way.type <= 2;
}

const Behavior& pickWay(const Fish& fish)
{
    std::vector<const Behavior*> ways;
    for (const Behavior& way : fish_behavior_list)
        if (takesWay(fish, way)) ways.push_back(&way);
    // Needs at least one suitable way in the list for each kind, as the draw runs from 0 to the
    // count less one.
    return *ways[static_cast<size_t>(Random::shared().whole(0, std::ssize(ways) - 1))];
}

// Types 2 and 3 are cubic Bézier curves, the rest straight lines. The share is not clamped,
// because follow also asks for a point slightly past the end.
Vec2 pointOn(const Behavior& way, float share)
{
    if (way.type != 2 && way.type != 3) return way.start_pos + (way.end_pos - way.start_pos) * share;
    float left = 1 - share;
    return way.start_pos * (left * left * left) + way.mid_pos1 * (3 * left * left * share) +
           way.mid_pos2 * (3 * left * share * share) + way.end_pos * (share * share * share);
}

} // namespace

SeaFish::SeaFish(const Kind& kind, std::string_view picture, double firstRest)
    : WavyPicture(picture, kind.motion), kind_(kind), rest_(firstRest), scale_(kEye / (kEye - kind.z_pos))
{
    // The tint grows with depth down to -600. At a z_pos of -300 the depth is 0.275, and red
    // becomes 255 - 0.275 * 145, which is 215.
    float depth = std::min(1.f, -kind.z_pos / 600) * 0.55f;
    auto tint = [depth](uint8_t deep) {
        return static_cast<uint8_t>(255 - depth * static_cast<float>(255 - deep));
    };
    setColor({tint(kDeepWater.r), tint(kDeepWater.g), tint(kDeepWater.b)});
    setVisible(false);
}

float SeaFish::radius() const
{
    return kind_.radius_scale * scale_ * (width() + height()) / 4;
}

void SeaFish::setOut(double secondsAgo)
{
    Random& random = Random::shared();
    way_ = &pickWay(kind_);
    uid_ = nextUid();
    passed_ = secondsAgo;
    haste_ = 0;
    isCaught_ = false;
    auto spread = [&] { return static_cast<float>(random.between(-90, 90)); };
    shift_ = kind_.set >= Crab ? Vec2{} : Vec2{spread(), spread()};
    stopAll();
    setOpacity(255);
    setScale(scale_);
    setVisible(true);
    // Passing the whole time of the way lets turn_ reach its end at once, instead of showing a
    // roll at the start.
    follow(static_cast<float>(passed_ / way_->time), way_->time); // time enough to have turned
}

void SeaFish::rest(double seconds)
{
    setVisible(false);
    setName("");
    way_ = nullptr;
    rest_ = seconds;
}

void SeaFish::swim(double seconds)
{
    if (isCaught_) return;
    if (!way_) {
        rest_ -= seconds;
        // What the rest overran is swum already: a rest_ of -5 starts the fish about five seconds
        // along its way. Kinds with a pool_num of 0 wait for a call of setOut.
        if (rest_ <= 0 && kind_.pool_num > 0) setOut(-rest_);
        return;
    }
    // After flee it swims 3.5 times as fast, and is back to normal in about 1.6 seconds.
    haste_ = std::max(0.f, haste_ - static_cast<float>(seconds) * 1.6f);
    double run = seconds * (1 + haste_);
    passed_ += run;
    constexpr float kTurnsPerSecond[] = {1.5f, 0.8f, 0.7f, 1.1f}; // by Motion
    float calm = kind_.set == Normal ? 1 : 0.6f;
    sway(static_cast<float>(run) * calm * kTurnsPerSecond[static_cast<int>(kind_.motion)]);
    if (passed_ >= way_->time) return rest(Random::shared().between(1, 8));
    follow(static_cast<float>(passed_ / way_->time), run);
    look();
}

void SeaFish::look()
{
    constexpr float kShown = 20; // points of it, at least
    Vec2 reach{Screen::width() / 2 + radius() / 2 - kShown, Screen::height() / 2 + radius() / 2 - kShown};
    bool isNear = std::abs(x()) < reach.x && std::abs(y()) < reach.y;
    if (isNear != isInSight()) setName(isNear ? kind_.picture : "");
}

/// A fish seen from the side rolls over where its way turns back, so that its belly stays down.
void SeaFish::follow(float share, double seconds)
{
    constexpr float kStep = 0.004f, kDegrees = 180 / std::numbers::pi_v<float>;
    Vec2 here = pointOn(*way_, share), ahead = pointOn(*way_, share + kStep) - here;
    setPosition((here + shift_) * scale_);
    bool goesLeft = ahead.x < 0;
    if (kind_.constant_rotation) return setScale(goesLeft ? -scale_ : scale_, scale_);
    setRotation(-std::atan2(ahead.y, ahead.x) * kDegrees);
    if (kind_.motion != Motion::Swim) return;
    auto turned = static_cast<float>(3 * seconds);
    // A full roll from 1 to -1 takes two thirds of a second. The height passes through 0 on the
    // way, which looks like rolling over.
    turn_ = std::clamp(turn_ + (goesLeft ? -turned : turned), -1.f, 1.f);
    setScale(scale_, turn_ * scale_);
}

void SeaFish::endCaught()
{
    isCaught_ = true;
    // Without a name it no longer counts as in sight, so it cannot be caught again while it
    // shrinks.
    setName("");
    double time = kind_.death_time > 0 ? kind_.death_time : 0.8;
    Action leave = kind_.shrink_type == Shrink::Burst  ? together(scaleBy(time, 1.6f), fadeOut(time))
                   : kind_.shrink_type == Shrink::Turn ? together(scaleTo(time, 0), rotateBy(time, 360))
                                                       : scaleTo(time, 0);
    run(sequence(eased(ease::quadIn, std::move(leave)), call([this] {
                     isCaught_ = false;
                     rest(Random::shared().between(2, 9));
                 })));
}
