/*
 * Works out where the bones of a pose lie in the skeleton's space. A first pass combines each bone
 * with its parent, which is already placed; then the IK constraints run in their given order. A
 * constraint changes rotations in the pose and has the bones from its first one on placed again,
 * so that children and later constraints build on the result. The caller's pose therefore comes
 * back changed.
 */
#include "engine/skeleton/Rig.h"

#include <cmath>
#include <numbers>

namespace skeleton {
namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

float degrees(Vec2 direction)
{
    return std::atan2(direction.y, direction.x) / kRadians;
}

float determinant(const Transform& t)
{
    return t.a * t.d - t.b * t.c;
}

class Rig {
public:
    Rig(const Data& data, Pose& pose, std::vector<Transform>& bones) : data_(data), pose_(pose), bones_(bones)
    {
    }

    void placeFrom(size_t bone)
    {
        for (; bone < bones_.size(); ++bone) place(bone);
    }

    void reach(const Reach& reach)
    {
        float share = pose_.values[reach.mix];
        if (share == 0) return;
        auto first = static_cast<size_t>(reach.bones[0]);
        int parent = data_.bones[first].parent;
        Vec2 goal = origin(static_cast<size_t>(reach.target));
        // The bone's own X, Y and rotation are measured in its parent's space, so the goal has to
        // be brought there too.
        if (parent >= 0) goal = bones_[static_cast<size_t>(parent)].inverse() * goal;
        goal = goal - Vec2{value(Data::X, first), value(Data::Y, first)};
        if (reach.bones.size() == 1)
            turn(first, degrees(goal) + mirrored(first), share);
        else
            bend(first, static_cast<size_t>(reach.bones[1]), goal, reach.bend, share);
        placeFrom(first);
    }

private:
    float& value(Data::Channel channel, size_t bone) { return pose_.values[data_.place(channel, bone)]; }
    Vec2 origin(size_t bone) const { return {bones_[bone].tx, bones_[bone].ty}; }
    float mirrored(size_t bone) { return value(Data::ScaleX, bone) < 0 ? 180.0f : 0.0f; }

    void turn(size_t bone, float angle, float share)
    {
        float& rotation = value(Data::Rotation, bone);
        // The bone's x axis lies at rotation plus ShearX, so the shear is taken off the wanted
        // angle first.
        rotation += shortTurn(angle - value(Data::ShearX, bone) - rotation) * share;
    }

    /// Turns a bone and its child so that the child's tip lies at the goal, measured from the first bone's
    /// origin in its parent's space.
    void bend(size_t upper, size_t lower, Vec2 goal, float side, float share)
    {
        Vec2 scale{value(Data::ScaleX, upper), value(Data::ScaleY, upper)};
        Vec2 joint{value(Data::X, lower) * scale.x, value(Data::Y, lower) * scale.y};
        float near = joint.length(), distance = goal.length();
        float far = data_.bones[lower].length * std::fabs(value(Data::ScaleX, lower) * scale.x);
        // Both are divisors below; a pair without these lengths keeps its rotations.
        if (near == 0 || far == 0) return;
        // This is the law of cosines, with the knee as the turn away from straight: lengths 3 and
        // 4 and a distance of 5 give cosine 0, so 90 degrees, and the hip turns back by the tip's
        // angle, about 53. A distance of 8 gives about 1.6, clamped to 1: a straight limb that
        // points at the goal. A goal too close folds it.
        float cosine = (distance * distance - near * near - far * far) / (2 * near * far);
        float knee = std::acos(std::clamp(cosine, -1.0f, 1.0f)) * side;
        float hip = degrees(goal) - degrees({near + far * std::cos(knee), far * std::sin(knee)});
        turn(upper, hip - degrees(joint), share);
        // The child's angle as its parent's mirrored space sees it.
        float angle = knee + degrees(joint) * kRadians;
        Vec2 direction{std::copysign(1.0f, scale.x) * std::cos(angle),
                       std::copysign(1.0f, scale.y) * std::sin(angle)};
        turn(lower, degrees(direction) + mirrored(lower), share);
    }

    void place(size_t bone)
    {
        Transform own = local(bone);
        int parent = data_.bones[bone].parent;
        if (parent < 0) {
            bones_[bone] = own;
            return;
        }
        const Transform& outer = bones_[static_cast<size_t>(parent)];
        // The position follows the whole parent, whatever the bone inherits; heritage() decides
        // about the axes alone.
        Vec2 place = outer * Vec2{own.tx, own.ty};
        bones_[bone] = heritage(outer, data_.bones[bone].inherit, value(Data::Rotation, bone)) * own;
        bones_[bone].tx = place.x;
        bones_[bone].ty = place.y;
    }

    Transform local(size_t bone)
    {
        float angle = (value(Data::Rotation, bone) + value(Data::ShearX, bone)) * kRadians;
        float x = value(Data::ScaleX, bone), y = value(Data::ScaleY, bone);
        float cosine = std::cos(angle), sine = std::sin(angle);
        Transform t{cosine * x, sine * x, -sine * y, cosine * y, value(Data::X, bone), value(Data::Y, bone)};
        // ShearX turns the x axis and ShearY the y axis. `angle` already holds ShearX, so adding
        // the difference leaves rotation plus ShearY.
        float skew = value(Data::ShearY, bone) - value(Data::ShearX, bone);
        if (skew != 0) {
            t.c = -std::sin(angle + skew * kRadians) * y;
            t.d = std::cos(angle + skew * kRadians) * y;
        }
        return t;
    }

    /// What a bone takes over from its parent besides the place.
    Transform heritage(const Transform& outer, Bone::Inherit inherit, float rotation) const
    {
        if (inherit == Bone::Inherit::All) return outer;
        if (inherit == Bone::Inherit::Translation) return {};
        if (inherit == Bone::Inherit::NoRotation) {
            // The parent's scales along the directions that they have there.
            float x = std::hypot(outer.a, outer.b);
            if (x == 0) return {0, 0, 0, 0};
            // y is the stretch across the parent's x axis, and fabs drops a mirroring. A parent
            // turned by 90 degrees with scales 2 and 1 gives {1, 0, 0, 2}: the child is stretched
            // upwards but not turned.
            float y = std::fabs(determinant(outer)) / x, cosine = outer.a / x, sine = outer.b / x;
            float mixed = (x - y) * cosine * sine;
            return {x * cosine * cosine + y * sine * sine, mixed, mixed,
                    x * sine * sine + y * cosine * cosine};
        }
        // The direction in which the parent sees the bone, without the parent's scales.
        float angle = rotation * kRadians;
        Vec2 own{std::cos(angle), std::sin(angle)};
        Vec2 seen{outer.a * own.x + outer.c * own.y, outer.b * own.x + outer.d * own.y};
        float length = seen.length();
        if (length == 0) return {};
        // The two modes differ only here: NoScale keeps the parent's mirroring.
        float mirror = inherit == Bone::Inherit::NoScale && determinant(outer) < 0 ? -1.0f : 1.0f;
        Transform facing{seen.x / length, seen.y / length, -seen.y / length * mirror,
                         seen.x / length * mirror};
        // `facing` contains the bone's rotation, and so does the local transform that is
        // multiplied on afterwards, so one of them is undone.
        return facing * Transform{own.x, -own.y, own.y, own.x};
    }

    const Data& data_;
    Pose& pose_;
    std::vector<Transform>& bones_;
};

} // namespace

void placeBones(const Data& data, Pose& pose, std::vector<Transform>& bones)
{
    // This has to come first, as placeFrom() runs up to the size of this vector.
    bones.resize(data.bones.size());
    Rig rig(data, pose, bones);
    rig.placeFrom(0);
    for (const Reach& reach : data.reaches) rig.reach(reach);
}

} // namespace skeleton
