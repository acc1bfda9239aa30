/*
 * Runs an emitter described by a property list. The constructor reads the list into ranges; each
 * update then moves the live particles, bears new ones and finishes once emission has ended and
 * none is left. A particle picks its values at birth and turns them into changes per second, so
 * that moving it needs no more random numbers. It remembers its origin apart from its own
 * position, and drawing maps that origin from the world, the parent or the emitter.
 */
#include "engine/draw/Particles.h"

#include "engine/core/Log.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

#include <cmath>
#include <numbers>

namespace {

constexpr int kMost = 10000;
constexpr float kRadians = std::numbers::pi_v<float> / 180;

} // namespace

Particles::Particles(std::string_view plist, std::string_view texture)
    : random_(static_cast<uint64_t>(Random::shared().whole(0, int64_t{1} << 52)))
{
    // Kept apart from the emitting flag so that a restart does not set off an emitter whose list
    // was refused.
    readable_ = emitting_ = read(plist, texture);
    setUpdating(true); // a broken one finishes at once
}

bool Particles::read(std::string_view plist, std::string_view texture)
{
    auto refuse = [plist](const std::string& why) {
        logs::warn("particles " + std::string(plist) + ": " + why);
        ContentList::doubt(plist);
        return false;
    };
    auto text = Files::read(plist);
    if (!text) return refuse("there is no such file");
    propertyList::Parsed parsed = propertyList::parse(*text);
    if (!parsed.error.empty()) return refuse(parsed.error);
    const Value& list = parsed.value;
    auto number = [&list](const std::string& key) { return static_cast<float>(list[key].toNumber()); };
    auto range = [&](const std::string& key, const std::string& spread) {
        return Range{number(key), number(spread)};
    };

    // Clamped while still a float, because a number too large for an int must not reach the cast.
    setTotal(static_cast<int>(std::clamp(number("maxParticles"), 0.0f, static_cast<float>(kMost))));
    life_ = range("particleLifespan", "particleLifespanVariance");
    if (total_ == 0 || life_.middle + life_.spread <= 0) return refuse("it describes no particles");
    // Without a rate of its own, the emitter bears as many as die once it is full: 100 particles
    // that live 2 seconds make 50 a second.
    rate_ = list["emissionRate"].toNumber(static_cast<double>(total_) / std::max(0.01f, life_.middle));
    duration_ = static_cast<float>(list["duration"].toNumber(-1));
    circles_ = number("emitterType") == 1;
    pointsAhead_ = list["rotationIsDir"].boolean();
    gravity_ = {number("gravityx"), number("gravityy")};
    // Only the spread is read, so births scatter around the node itself.
    x_.spread = number("sourcePositionVariancex");
    y_.spread = number("sourcePositionVariancey");
    angle_ = range("angle", "angleVariance");
    speed_ = range("speed", "speedVariance");
    radial_ = range("radialAcceleration", "radialAccelVariance");
    tangential_ = range("tangentialAcceleration", "tangentialAccelVariance");
    // A circling particle starts at the list's maximum radius and ends at its minimum.
    firstRadius_ = range("maxRadius", "maxRadiusVariance");
    lastRadius_ = range("minRadius", "minRadiusVariance");
    turning_ = range("rotatePerSecond", "rotatePerSecondVariance");
    firstSize_ = range("startParticleSize", "startParticleSizeVariance");
    lastSize_ = range("finishParticleSize", "finishParticleSizeVariance");
    firstRotation_ = range("rotationStart", "rotationStartVariance");
    lastRotation_ = range("rotationEnd", "rotationEndVariance");
    const char* parts[] = {"Red", "Green", "Blue", "Alpha"};
    for (int i = 0; i < 4; ++i) {
        std::string part = parts[i];
        firstColor_[i] = range("startColor" + part, "startColorVariance" + part);
        lastColor_[i] = range("finishColor" + part, "finishColorVariance" + part);
    }
    constexpr float kOne = 1; // the factor that adds the source to what is there
    if (number("blendFuncDestination") == kOne) blend_ = Canvas::Blend::Add;

    // In a path without a slash rfind gives npos, which wraps to 0 with the added one and leaves
    // an empty folder.
    std::string beside = std::string(plist.substr(0, plist.rfind('/') + 1)) + list["textureFileName"].text();
    frame_ = Sheets::picture(texture.empty() ? beside : texture);
    return true;
}

// Lowering the total removes no live particle; births just wait until the count has fallen below
// it.
void Particles::setTotal(int total)
{
    total_ = static_cast<size_t>(std::clamp(total, 0, kMost));
}

void Particles::setPositionType(int type)
{
    place_ = type == 1 ? Place::Parent : type == 2 ? Place::Emitter : Place::World;
    // The last place was noted in the old type's space, and births must not be spread between
    // points of two spaces.
    last_.reset();
}

void Particles::restart()
{
    particles_.clear();
    last_.reset();
    passed_ = 0;
    due_ = 0;
    emitting_ = readable_;
    setUpdating(true);
}

void Particles::update(double seconds)
{
    // Moving comes before emitting, so a newborn is first drawn just as it was born.
    move(static_cast<float>(seconds));
    if (emitting_) emit(static_cast<float>(seconds));
    if (!emitting_ && particles_.empty()) finish();
}

void Particles::finish()
{
    // Updating stops before the callback, so a callback that restarts the emitter can switch it on
    // again.
    setUpdating(false);
    if (removeWhenFinished) removeFromParent();
    if (auto call = onFinished) call(); // it may set another
}

void Particles::move(float seconds)
{
    for (Particle& p : particles_) {
        p.life -= seconds;
        if (circles_) {
            p.angle += p.turning * seconds;
            p.radius += p.widening * seconds;
            p.position = {-std::cos(p.angle) * p.radius, -std::sin(p.angle) * p.radius};
        } else {
            float distance = p.position.length();
            // Right at the origin there is no direction, so the radial and tangential pulls are
            // zero there.
            Vec2 away = distance > 0 ? p.position * (1 / distance) : Vec2{};
            Vec2 around{-away.y, away.x};
            p.velocity += (away * p.radial + around * p.tangential + gravity_) * seconds;
            p.position += p.velocity * seconds;
        }
        p.size += p.growth * seconds;
        p.rotation += p.spin * seconds;
        for (int i = 0; i < 4; ++i) p.color[i] += p.fade[i] * seconds;
    }
    std::erase_if(particles_, [](const Particle& p) { return p.life <= 0; });
}

void Particles::emit(float seconds)
{
    // Cuts the last frame to what is left of the duration: after 0.95 of 1 second, a frame of 0.1
    // emits for 0.05 only.
    if (duration_ >= 0) seconds = std::min(seconds, duration_ - passed_);
    passed_ += seconds;
    // The fraction is carried over. At 50 a second and 60 frames a second the first frame has 0.83
    // due and bears none; the second has 1.67, bears one and keeps 0.67.
    due_ += rate_ * seconds;
    // Along the emitter's way since the last frame, so that a quick one leaves no clumps.
    Vec2 to = here(), from = last_.value_or(to);
    last_ = to;
    auto fresh = static_cast<size_t>(std::min(due_, static_cast<double>(kMost)));
    due_ -= static_cast<double>(fresh);
    // The inner minimum keeps the unsigned difference from wrapping when more particles live than
    // the total allows. Births that find no room are dropped, as they were already taken off what
    // is due.
    fresh = std::min(fresh, total_ - std::min(total_, particles_.size()));
    // Four births lie at a quarter, a half, three quarters and the end of the way.
    for (size_t i = 1; i <= fresh; ++i)
        bear(from + (to - from) * (static_cast<float>(i) / static_cast<float>(fresh)));
    if (duration_ >= 0 && passed_ >= duration_) emitting_ = false;
}

// Gives the emitter's place in the space that the position type keeps origins in; draw must undo
// the same choice.
Vec2 Particles::here() const
{
    if (place_ == Place::World) return toWorld({0, 0});
    return place_ == Place::Parent ? local() * Vec2{0, 0} : Vec2{};
}

float Particles::pick(Range range)
{
    return range.middle + range.spread * static_cast<float>(random_.between(-1, 1));
}

void Particles::bear(Vec2 origin)
{
    Particle p{origin, {pick(x_), pick(y_)}};
    p.life = std::max(0.01f, pick(life_));
    // Turns a change over the whole life into one per second: from size 10 to 30 in 2 seconds is a
    // growth of 10.
    float share = 1 / p.life;
    p.angle = pick(angle_) * kRadians;
    p.velocity = Vec2{std::cos(p.angle), std::sin(p.angle)} * pick(speed_);
    p.radial = pick(radial_);
    p.tangential = pick(tangential_);
    p.radius = pick(firstRadius_);
    p.widening = (pick(lastRadius_) - p.radius) * share;
    p.turning = pick(turning_) * kRadians;
    p.size = std::max(0.0f, pick(firstSize_));
    // A last size of -1 means that it stays.
    p.growth = lastSize_.middle < 0 ? 0 : (std::max(0.0f, pick(lastSize_)) - p.size) * share;
    p.rotation = pick(firstRotation_);
    p.spin = (pick(lastRotation_) - p.rotation) * share;
    // Angles run counterclockwise in radians, rotations clockwise in degrees. The spin worked out
    // above still applies.
    if (pointsAhead_) p.rotation = -p.angle / kRadians;
    for (int i = 0; i < 4; ++i) {
        p.color[i] = std::clamp(pick(firstColor_[i]), 0.0f, 1.0f);
        p.fade[i] = (std::clamp(pick(lastColor_[i]), 0.0f, 1.0f) - p.color[i]) * share;
    }
    // Replaces the scattered start, since the first drawing comes before any move has set the
    // place on the circle.
    if (circles_) p.position = {-std::cos(p.angle) * p.radius, -std::sin(p.angle) * p.radius};
    particles_.push_back(p);
}

void Particles::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (!frame_) return;
    // From where origins were noted to where the node is drawn now, which may be inside another picture.
    Transform origins = world;
    if (place_ == Place::World) origins = world * this->world().inverse();
    if (place_ == Place::Parent) origins = world * local().inverse();
    float shape = frame_.size.height / frame_.size.width;
    // The part of the picture that the sheet kept, for a picture one unit wide; a particle's size
    // is thus its full width.
    Rect one = frame_.keptIn({1, shape});
    // Keeps the node's turn and scale, while the shift is replaced for each particle by its own
    // origin.
    Transform placed = world;
    for (const Particle& p : particles_) {
        Vec2 origin = origins * p.origin;
        placed.tx = origin.x;
        placed.ty = origin.y;
        float sine = std::sin(p.rotation * kRadians), cosine = std::cos(p.rotation * kRadians);
        Transform turned = placed * Transform{cosine, -sine, sine, cosine, p.position.x, p.position.y};
        Paint own{paint.r * p.color[0], paint.g * p.color[1], paint.b * p.color[2], paint.alpha * p.color[3],
                  paint.grey};
        // Centred on the whole picture and not on the kept part, so that trimmed edges do not move
        // it.
        Rect box{(one.x - 0.5f) * p.size, (one.y - shape / 2) * p.size, one.width * p.size,
                 one.height * p.size};
        canvas.sprite(frame_, turned, box, own, blend_);
    }
}
