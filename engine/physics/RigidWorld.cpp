/*
 * Simulates rigid bodies with Bullet behind plain vectors, poses and number ids. add() builds
 * shape and body, enters them in the world and keeps both in a map, through which the other calls
 * find a body by its id. Free bodies also get a barrel, a rough cylinder. During step(),
 * testPair() uses the barrels to drop pairs with a gap between them and leaves the rest to
 * Bullet's exact test.
 */
#include "engine/physics/RigidWorld.h"

#include <algorithm>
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

// Bullet's matrix takes its numbers row by row, while the axes are columns: the first row is the x
// of all three. pose() reads the columns back.
btTransform toBullet(const Pose& pose)
{
    const auto& [x, y, z] = pose.axes;
    return btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z), toBullet(pose.position));
}

std::unique_ptr<btCollisionShape> makeShape(const RigidWorld::Shape& shape)
{
    if (shape.kind == RigidWorld::Shape::Box) return std::make_unique<btBoxShape>(toBullet(shape.half));
    if (shape.kind == RigidWorld::Shape::Cylinder) {
        auto cylinder =
            std::make_unique<btCylinderShape>(btVector3(shape.radius, shape.height / 2, shape.radius));
        // Rounded edges: bodies that overlap by less than this are told apart at a fraction of the cost.
        cylinder->setMargin(std::min(shape.radius, shape.height / 2) * 0.65f);
        return cylinder;
    }
    auto hull = std::make_unique<btConvexHullShape>();
    // False puts off the bounding box, which is worked out once after the last point.
    for (Vec3 point : shape.points) hull->addPoint(toBullet(point), false);
    hull->recalcLocalAabb();
    return hull;
}

/// An upright cylinder around a free body.
struct Barrel {
    float radius, half;

    /// How far it reaches along the axis when it stands along `up`.
    float reach(const btVector3& up, const btVector3& axis) const
    {
        // The share is the cosine between the two directions. With radius 10 and half 2, a share
        // of 1 reaches 2, 0 reaches 10, and 0.6 reaches 1.2 + 8 = 9.2. Rounding may lift the
        // product above 1, where the root would be no number.
        float share = std::min(1.f, std::abs(up.dot(axis)));
        return half * share + radius * std::sqrt(1 - share * share);
    }
};

/// Members end in reverse order: a body before its shape.
struct Solid {
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btRigidBody> body;
    Barrel barrel;
};

/// True for two free bodies with a gap between them. In a pile, where the boxes around coins overlap
/// everywhere, that spares two of three exact tests.
bool areApart(const btCollisionObject& one, const btCollisionObject& other)
{
    constexpr float kTouching = 0.1f;
    auto* barrel = static_cast<const Barrel*>(one.getUserPointer());
    auto* otherBarrel = static_cast<const Barrel*>(other.getUserPointer());
    // Fixed bodies have no barrel, so pairs with them get the exact test.
    if (!barrel || !otherBarrel) return false;
    btVector3 up = one.getWorldTransform().getBasis().getColumn(1),
              otherUp = other.getWorldTransform().getBasis().getColumn(1),
              way = other.getWorldTransform().getOrigin() - one.getWorldTransform().getOrigin();
    // Two upright coins with half 2 need more than 2 + 2 + 0.1 = 4.1 between their centres along
    // the upright axis. One axis with a gap is proof enough; finding none proves no contact.
    auto isGapAlong = [&](const btVector3& axis) {
        return std::abs(way.dot(axis)) >
               barrel->reach(up, axis) + otherBarrel->reach(otherUp, axis) + kTouching;
    };
    // The part of the way across the first body's axis finds gaps between coins side by side. It
    // is zero when one stands right above the other, and then can't be normalized.
    btVector3 sideways = way - up * way.dot(up);
    return isGapAlong(up) || isGapAlong(otherUp) ||
           (!sideways.fuzzyZero() && isGapAlong(sideways.normalized()));
}

void testPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info)
{
    if (!areApart(*static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject),
                  *static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject)))
        return btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
    // A pair that touched before still has its old contact points. They are cleared, or the solver
    // would go on pushing bodies that have parted.
    if (!pair.m_algorithm) return;
    btManifoldArray touched;
    pair.m_algorithm->getAllContactManifolds(touched);
    for (int i = 0; i < touched.size(); ++i) touched[i]->clearManifold();
}

} // namespace

struct RigidWorld::Engine {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    // Declared after the world and so destroyed before it, which is why ~RigidWorld takes the
    // bodies out of the world first.
    std::map<Body, Solid> solids;
    Body latest = 0;

    Body add(const Shape& shape, const Material& material, float mass, const Pose& pose)
    {
        Solid solid{makeShape(shape), nullptr, {}};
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
        Solid& added = solids.emplace(++latest, std::move(solid)).first->second;
        if (mass > 0) {
            // Without a turn, the upper corner of the bounding box gives the barrel's radius in x
            // and its half height in y.
            btVector3 low, high;
            added.shape->getAabb(btTransform::getIdentity(), low, high);
            added.barrel = {high.x(), high.y()};
            // Entries of a map don't move when others come or go, so the pointer holds until this
            // one is erased.
            added.body->setUserPointer(&added.barrel);
        }
        return latest;
    }
    btRigidBody& at(Body body) { return *solids.at(body).body; }
};

RigidWorld::RigidWorld(Vec3 gravity, float secondsPerStep)
    : secondsPerStep_(secondsPerStep), engine_(std::make_unique<Engine>())
{
    engine_->world.setGravity(toBullet(gravity));
    engine_->dispatcher.setNearCallback(testPair);
}

RigidWorld::~RigidWorld()
{
    for (auto& [id, solid] : engine_->solids) engine_->world.removeRigidBody(solid.body.get());
}

RigidWorld::Body RigidWorld::addFixed(const Shape& shape, const Material& material, Vec3 position)
{
    Body added = engine_->add(shape, material, 0, {position});
    btRigidBody& body = engine_->at(added);
    // For a kinematic body Bullet derives a velocity from how far move() has shifted it since the
    // last step, and so it shoves free bodies along. It must not fall asleep, or that would stop.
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
    // The world holds a bare pointer, so the body leaves it before it is freed.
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
    // A sleeping body would not move from the impulse alone.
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
    // With 0 substeps Bullet takes the given time as one single step and doesn't divide it into
    // its own fixed ones.
    engine_->world.stepSimulation(secondsPerStep_, 0);
}
