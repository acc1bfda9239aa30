#include "engine/physics/RigidWorld.h"

#include <btBulletDynamicsCommon.h>
#include <map>

namespace {

btVector3 toBullet(Vec3 v)
{
    return {v.x, v.y, v.z};
}

Vec3 fromBullet(const btVector3& v)
{
    return {v.x(), v.y(), v.z()};
}

btTransform toBullet(const Pose& pose)
{
    const auto& [x, y, z] = pose.axes;
    return btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z), toBullet(pose.position));
}

std::unique_ptr<btCollisionShape> makeShape(const RigidWorld::Shape& shape)
{
    if (shape.kind == RigidWorld::Shape::Box) return std::make_unique<btBoxShape>(toBullet(shape.half));
    if (shape.kind == RigidWorld::Shape::Cylinder)
        return std::make_unique<btCylinderShape>(btVector3(shape.radius, shape.height / 2, shape.radius));
    auto hull = std::make_unique<btConvexHullShape>();
    for (Vec3 point : shape.points) hull->addPoint(toBullet(point), false);
    hull->recalcLocalAabb();
    return hull;
}

/// Members end in reverse order: a body before its shape.
struct Solid {
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btRigidBody> body;
};

} // namespace

struct RigidWorld::Engine {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    std::map<Body, Solid> solids;
    Body latest = 0;

    Body add(const Shape& shape, const Material& material, float mass, const Pose& pose)
    {
        Solid solid{makeShape(shape), nullptr};
        btVector3 inertia(0, 0, 0);
        if (mass > 0) solid.shape->calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, solid.shape.get(), inertia);
        info.m_startWorldTransform = toBullet(pose);
        info.m_friction = material.friction;
        info.m_restitution = material.restitution;
        info.m_linearDamping = material.linearDamping;
        info.m_angularDamping = material.angularDamping;
        solid.body = std::make_unique<btRigidBody>(info);
        world.addRigidBody(solid.body.get());
        solids.emplace(++latest, std::move(solid));
        return latest;
    }
    btRigidBody& at(Body body) { return *solids.at(body).body; }
};

RigidWorld::RigidWorld(Vec3 gravity, float secondsPerStep)
    : secondsPerStep_(secondsPerStep), engine_(std::make_unique<Engine>())
{
    engine_->world.setGravity(toBullet(gravity));
}

RigidWorld::~RigidWorld()
{
    for (auto& [id, solid] : engine_->solids) engine_->world.removeRigidBody(solid.body.get());
}

RigidWorld::Body RigidWorld::addFixed(const Shape& shape, const Material& material, Vec3 position)
{
    Body added = engine_->add(shape, material, 0, {position});
    btRigidBody& body = engine_->at(added);
    body.setCollisionFlags(body.getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
    body.setActivationState(DISABLE_DEACTIVATION);
    return added;
}

RigidWorld::Body RigidWorld::addFree(const Shape& shape, const Material& material, float mass,
                                     const Pose& pose)
{
    return engine_->add(shape, material, mass, pose);
}

void RigidWorld::remove(Body body)
{
    engine_->world.removeRigidBody(&engine_->at(body));
    engine_->solids.erase(body);
}

void RigidWorld::move(Body body, Vec3 position)
{
    btTransform there = engine_->at(body).getWorldTransform();
    there.setOrigin(toBullet(position));
    engine_->at(body).setWorldTransform(there);
}

void RigidWorld::push(Body body, Vec3 impulse)
{
    engine_->at(body).activate();
    engine_->at(body).applyCentralImpulse(toBullet(impulse));
}

Pose RigidWorld::pose(Body body) const
{
    const btTransform& place = engine_->at(body).getWorldTransform();
    const btMatrix3x3& turn = place.getBasis();
    return {fromBullet(place.getOrigin()),
            {fromBullet(turn.getColumn(0)), fromBullet(turn.getColumn(1)), fromBullet(turn.getColumn(2))}};
}

Vec3 RigidWorld::speed(Body body) const
{
    return fromBullet(engine_->at(body).getLinearVelocity());
}

void RigidWorld::step()
{
    engine_->world.stepSimulation(secondsPerStep_, 0);
}
