#pragma once

#include "engine/physics/Space.h"

#include <memory>
#include <vector>

/// Rigid bodies that fall, push each other and pile up. It goes on in equal steps, so a run repeats exactly.
class RigidWorld {
public:
    struct Material {
        float friction = 0.5f, restitution = 0;
        float linearDamping = 0, angularDamping = 0;
    };
    /// A convex body around its origin.
    struct Shape {
        enum Kind { Box, Cylinder, Hull } kind = Box;
        Vec3 half;                // Box
        float radius = 0;         // Cylinder, which stands upright
        float height = 0;         // Cylinder
        std::vector<Vec3> points; // Hull
    };
    using Body = int;

    RigidWorld(Vec3 gravity, float secondsPerStep);
    ~RigidWorld();

    /// One that never moves by itself; move() does.
    Body addFixed(const Shape& shape, const Material& material, Vec3 position);
    Body addFree(const Shape& shape, const Material& material, float mass, const Pose& pose);
    void remove(Body body);

    /// A fixed body pushes what it meets on its way there.
    void move(Body body, Vec3 position);
    void push(Body body, Vec3 impulse);
    Pose pose(Body body) const;
    Vec3 speed(Body body) const;

    void step();

private:
    struct Engine;
    const float secondsPerStep_;
    std::unique_ptr<Engine> engine_;
};
