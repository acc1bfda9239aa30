#pragma once

#include "engine/core/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

#include <optional>

/// Many small pictures that stream from a point: confetti, sparks, glitter. A property list describes them.
class Particles : public Node {
public:
    /// Emits from its first frame on. Without `texture` the list names its picture, which lies beside it.
    explicit Particles(std::string_view plist, std::string_view texture = "");

    void setEmissionRate(double perSecond) { rate_ = std::max(0.0, perSecond); }
    /// The maximum number of live particles, capped at 10,000.
    void setTotal(int total);
    void setLife(double seconds) { life_.middle = static_cast<float>(seconds); }
    /// 0: particles stay in the world when the emitter moves. 1: they stay in its parent. 2: they go with it.
    void setPositionType(int type);
    void setBlend(Canvas::Blend blend) { blend_ = blend; }

    /// Begins again, with no particle left.
    void restart();
    /// Particles already emitted live on.
    void stopEmitting() { emitting_ = false; }
    size_t count() const { return particles_.size(); }

    /// Called when emission has ended and the last particle is gone.
    std::function<void()> onFinished;
    bool removeWhenFinished = false;

protected:
    void update(double seconds) override;
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    enum class Place { World, Parent, Emitter };
    struct Range {
        float middle = 0, spread = 0;
    };
    struct Particle {
        Vec2 origin;   // where the emitter was at its birth
        Vec2 position; // from there
        Vec2 velocity;
        float radial, tangential; // acceleration away from the origin, and around it
        float angle, turning, radius, widening;
        float size, growth, rotation, spin;
        float color[4], fade[4];
        float life;
    };

    bool read(std::string_view plist, std::string_view texture);
    void move(float seconds);
    void emit(float seconds);
    void bear(Vec2 origin);
    float pick(Range range);
    Vec2 here() const;
    void finish();

    Frame frame_;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
    Place place_ = Place::World;
    size_t total_ = 0;
    double rate_ = 0;
    float duration_ = -1; // below 0: for ever
    bool circles_ = false, pointsAhead_ = false;
    Vec2 gravity_;
    Range life_, x_, y_, angle_, speed_, radial_, tangential_, firstRadius_, lastRadius_, turning_;
    Range firstSize_, lastSize_, firstRotation_, lastRotation_, firstColor_[4], lastColor_[4];

    std::vector<Particle> particles_;
    Random random_;
    bool readable_ = false, emitting_ = false;
    float passed_ = 0;
    double due_ = 0;           // particles that should be out by now
    std::optional<Vec2> last_; // where the emitter was a frame ago
};
