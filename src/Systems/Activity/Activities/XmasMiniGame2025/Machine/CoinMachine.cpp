/*
 * Simulates a coin pusher in a rigid-body world: coins are free bodies, while the pusher, the gap
 * walls and a rising tower are fixed bodies that the code moves itself. advance() cuts the
 * caller's time into equal steps; each step moves those parts, runs the physics and then takes out
 * the coins that are below KILL_Y. pieces_ links the caller's ids to the bodies, so a coin has to
 * enter and leave both together. save() and restore() carry the coins alone, not the pusher's
 * stroke or the state of the walls.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"

#include <algorithm>
#include <numbers>

using namespace MachineTables;

namespace {

// In clock seconds. The world is given 6 / 60 = 0.1 for the same step, while the pusher, the walls
// and the tower move by the clock.
constexpr double kStep = 1.0 / 60;
constexpr double kHaste = 6; // the physics' time runs faster than the clock, so that coins fall as coins do
constexpr float kBoardThickness = 12;
constexpr float kWallSpeed = 1 / 0.6f;

const RigidWorld::Material kWallMaterial{Friction::WALL}, kPusherMaterial{Friction::BOARD};

RigidWorld::Shape box(float x, float y, float z)
{
    return {RigidWorld::Shape::Box, {x, y, z}};
}

RigidWorld::Shape shapeOf(const CoinKind& kind)
{
    if (!kind.isHexagon) return {RigidWorld::Shape::Cylinder, {}, kind.radius, kind.height};
    RigidWorld::Shape prism{RigidWorld::Shape::Hull};
    for (int corner = 0; corner < 6; ++corner)
        for (float side : {-0.5f, 0.5f}) {
            float angle = static_cast<float>(corner) * std::numbers::pi_v<float> / 3;
            prism.points.push_back(
                {kind.radius * std::cos(angle), kind.height * side, kind.radius * std::sin(angle)});
        }
    return prism;
}

} // namespace

CoinMachine::CoinMachine(float frontFriction, float edgeFriction)
    : world_(GRAVITY, static_cast<float>(kStep * kHaste))
{
    buildMachine({frontFriction}, {edgeFriction});
}

/// The board is as wide as the machine at the back; further in front it leaves a gap at each side.
void CoinMachine::buildMachine(const RigidWorld::Material& front, const RigidWorld::Material& edge)
{
    float middle = kBoardTop - kBoardThickness / 2;
    // The sizes are halves. The extra 100 and the shift by -100 cancel out in front, so the edge
    // stays at kOpen, while the back reaches to kBack - 200.
    world_.addFixed(box(kSide, kBoardThickness / 2, (kOpen - kBack) / 2 + 100), edge,
                    {0, middle, (kOpen + kBack) / 2 - 100});
    RigidWorld::Shape tongue{RigidWorld::Shape::Hull};
    for (auto [x, z] : {std::pair{47.f, kOpen}, {47.f, 136.f}, {51.6f, kFront}})
        for (float side : {-1.f, 1.f})
            for (float y : {-0.5f, 0.5f}) tongue.points.push_back({x * side, y * kBoardThickness, z});
    world_.addFixed(tongue, front, {0, middle, 0});

    constexpr float kHigh = 60;
    for (float side : {-1.f, 1.f}) // the walls go down to catch what falls into the gaps
        world_.addFixed(box(10, kHigh + 60, 300), kWallMaterial, {side * (kSide + 10), kBoardTop, 0});
    // It wipes the coins off the pusher when that goes back.
    world_.addFixed(box(kSide, kHigh, 10), kWallMaterial,
                    {0, kPusherOffset.y + kPusherHalf.y + 0.4f + kHigh, kBack - 10});
    // It starts where a short stroke has it at time 0, so the first step does not make it jump
    // into the coins.
    pusher_ = world_.addFixed(box(kPusherHalf.x, kPusherHalf.y, kPusherHalf.z), kPusherMaterial,
                              kPusherOffset + Vec3{0, 0, PusherConfig[Pusher_Short].far});
    for (int side : {0, 1})
        walls_[side] = world_.addFixed(box(1.5f, kWallHeight / 2, (kFront - kOpen) / 2), kWallMaterial,
                                       {side ? 50.f : -50.f, -100, (kFront + kOpen) / 2});
}

void CoinMachine::add(int64_t id, int type, const Pose& pose)
{
    const CoinKind& kind = coinKind(type);
    // An id in use gives up its old body first; otherwise that body would stay in the world with
    // no piece pointing to it. moveTower also needs this to swap the fixed tower for a free one.
    remove(id);
    pieces_[id] = {type, world_.addFree(shapeOf(kind), {Friction::COIN, 0, kLinearDamping, kAngularDamping},
                                        kind.mass, pose)};
}

void CoinMachine::remove(int64_t id)
{
    auto piece = pieces_.find(id);
    if (piece == pieces_.end()) return;
    world_.remove(piece->second.body);
    pieces_.erase(piece);
}

void CoinMachine::drop(int64_t id, int type, float x, float z, float height)
{
    float room = kSide - coinKind(type).radius - 1;
    add(id, type, {{std::clamp(x, -room, room), height, std::clamp(z, kClickZ.min, kClickZ.max)}});
}

void CoinMachine::raiseTower(int64_t id)
{
    remove(id);
    const CoinKind& kind = coinKind(COIN_TOWER);
    // It begins one full height below its place, and as a fixed body, so that coins on the hole
    // cannot hold it down.
    pieces_[id] = {COIN_TOWER,
                   world_.addFixed(shapeOf(kind), {Friction::COIN}, kTowerPlace - Vec3{0, kind.height, 0}),
                   true};
}

/// What lies on the hole is lifted and slides off.
void CoinMachine::moveTower(int64_t id)
{
    constexpr float kRise = 20; // a second
    RigidWorld::Body body = pieces_.at(id).body;
    float height = world_.pose(body).position.y + kRise * static_cast<float>(kStep);
    // At the top, add() replaces the fixed body with a free one and isRising is false again, so
    // the next step no longer finds this tower.
    if (height >= kTowerPlace.y) return add(id, COIN_TOWER, {kTowerPlace});
    world_.move(body, {kTowerPlace.x, height, kTowerPlace.z});
}

std::vector<CoinMachine::Fall> CoinMachine::advance(double seconds)
{
    std::vector<Fall> fallen;
    bringBackAstray();
    // At most 0.25 seconds count, so a long pause costs about 15 steps and not hundreds. The rest
    // waits for the next call: 0.04 seconds run 2 steps and leave about 0.0067.
    for (waiting_ += std::min(seconds, 0.25); waiting_ >= kStep; waiting_ -= kStep) {
        step();
        for (const Fall& fall : takeFallen()) fallen.push_back(fall);
    }
    return fallen;
}

void CoinMachine::step()
{
    movePusher();
    moveWalls();
    // The first one by id. A second tower stays where it is until this one is up.
    auto tower = std::ranges::find_if(pieces_, [](const auto& piece) { return piece.second.isRising; });
    if (tower != pieces_.end()) moveTower(tower->first);
    world_.step();
}

void CoinMachine::moveWalls()
{
    float height =
        std::clamp(wallHeight_ + (areWallsUp_ ? 1 : -1) * kWallSpeed * static_cast<float>(kStep), 0.f, 1.f);
    if (height == wallHeight_) return;
    wallHeight_ = height;
    for (int side : {0, 1})
        world_.move(walls_[side], {side ? kWallX : -kWallX, kBoardTop + (height - 0.5f) * kWallHeight - 0.1f,
                                   (kFront + kOpen) / 2});
}

/// Forwards and back again, gently at both ends. A longer stroke begins at the back.
void CoinMachine::movePusher()
{
    strokeTime_ += kStep;
    const PusherStroke* stroke = &PusherConfig[stroke_];
    // Forwards and back takes twice the stroke's seconds. The next stroke is chosen only here, so
    // a new choice has no effect on one that is under way.
    if (strokeTime_ >= 2 * stroke->seconds) {
        strokeTime_ = 0;
        stroke_ = chooseStroke ? chooseStroke() : Pusher_Short;
        stroke = &PusherConfig[stroke_];
    }
    // This is 0 at the start, 0.5 after half of the stroke's seconds, 1 after all of them, and 0
    // again after twice as many.
    double share = (1 - std::cos(std::numbers::pi * strokeTime_ / stroke->seconds)) / 2;
    float z = stroke->far + (stroke->near - stroke->far) * static_cast<float>(share);
    world_.move(pusher_, kPusherOffset + Vec3{0, 0, z});
}

/// One that was squeezed out of a pile can shoot anywhere. It falls into the machine again.
void CoinMachine::bringBackAstray()
{
    constexpr float kCeiling = 3 * kSpawnY;
    // Collected first, because drop() erases and inserts pieces, which must not happen while the
    // loop walks through the map.
    std::vector<std::pair<int64_t, int>> astray;
    for (const auto& [id, piece] : pieces_) {
        Vec3 place = world_.pose(piece.body).position;
        if (place.y > kCeiling || std::abs(place.x) > kSide || place.z < kBack - 10)
            astray.push_back({id, piece.type});
    }
    float height = kSpawnY; // they would never part if they began at one place
    for (auto [id, type] : astray)
        drop(id, type, 0, (kSpawnZ.min + kSpawnZ.max) / 2, height += coinKind(type).height + 1);
}

std::vector<CoinMachine::Fall> CoinMachine::takeFallen()
{
    std::vector<Fall> fallen;
    for (auto piece = pieces_.begin(); piece != pieces_.end();) {
        Vec3 place = world_.pose(piece->second.body).position;
        if (place.y >= KILL_Y) {
            ++piece;
            continue;
        }
        bool isLost =
            std::ranges::any_of(LOST_AREA, [&](const Polygon& area) { return contains(area, place); });
        fallen.push_back({piece->first, piece->second.type, isLost, place});
        world_.remove(piece->second.body);
        piece = pieces_.erase(piece);
    }
    return fallen;
}

void CoinMachine::setWalls(bool areUp)
{
    areWallsUp_ = areUp;
}

void CoinMachine::shake(int strength)
{
    // Indexed by strength less one: 1 takes impulse 0, 2 takes 3, 3 takes 1 and 4 takes 2. Other
    // strengths are clamped, so 0 acts as 1.
    constexpr size_t kByStrength[] = {0, 3, 1, 2};
    constexpr float kShare = 0.25f; // the whole impulse would empty the machine
    Vec3 impulse = E_COIN_CENTRAL_IMPULSE[kByStrength[std::clamp(strength, 1, 4) - 1]] * kShare;
    for (const auto& [id, piece] : pieces_) world_.push(piece.body, impulse);
}

std::map<int64_t, CoinMachine::Coin> CoinMachine::coins() const
{
    std::map<int64_t, Coin> coins;
    for (const auto& [id, piece] : pieces_) coins[id] = {piece.type, world_.pose(piece.body), piece.isRising};
    return coins;
}

std::optional<Vec3> CoinMachine::placeOf(int64_t id) const
{
    auto piece = pieces_.find(id);
    if (piece == pieces_.end()) return {};
    return world_.pose(piece->second.body).position;
}

bool CoinMachine::hasTower() const
{
    return std::ranges::any_of(pieces_, [](const auto& piece) { return piece.second.type == COIN_TOWER; });
}

bool CoinMachine::isTowerRising() const
{
    return std::ranges::any_of(pieces_, [](const auto& piece) { return piece.second.isRising; });
}

float CoinMachine::pusherFront() const
{
    return world_.pose(pusher_).position.z + kPusherHalf.z;
}

// --- Saving ---

Value CoinMachine::save() const
{
    Value saved = Value::table();
    // A row has eleven numbers: id, type, place and the first two axes, from which restore() works
    // out the third. A rising tower is saved at its final place and comes back as a finished one.
    for (const auto& [id, coin] : coins()) {
        Value row = Value::list({id, coin.type});
        for (Vec3 v :
             {coin.isRising ? kTowerPlace : coin.pose.position, coin.pose.axes[0], coin.pose.axes[1]})
            for (float number : {v.x, v.y, v.z}) row.add(std::round(number * 1000) / 1000.0);
        saved.add(row);
    }
    return saved;
}

bool CoinMachine::restore(const Value& saved)
{
    // All rows are read into this map before the machine is touched, so one bad row leaves
    // everything as it was. Of several rows with the same id, the last counts.
    std::map<int64_t, Coin> coins;
    for (const Value& row : saved.list()) {
        auto vector = [&row](int first) {
            return Vec3{static_cast<float>(row[first].number()), static_cast<float>(row[first + 1].number()),
                        static_cast<float>(row[first + 2].number())};
        };
        auto type = static_cast<int>(row[2].integer());
        // Rows count from 1: the place is in 3 to 5, the axes are in 6 to 8 and 9 to 11.
        Vec3 place = vector(3), right = vector(6), up = vector(9), front = right.cross(up);
        bool isInside = std::abs(place.x) <= kSide && place.y > KILL_Y && place.y < 3 * kSpawnY &&
                        place.z > kBack && place.z < kFront + 40;
        // Two unit axes at right angles have a cross product of length 1. Rounding hardly changes
        // that, but parallel or shrunken axes fall below 0.9. Written as a negation, the test also
        // turns down NaN.
        if (row.length() != 11 || type < 1 || type > PusherCoins::kTypes || !isInside ||
            !(front.length() > 0.9f))
            return false;
        front = front * (1 / front.length());
        up = up * (1 / up.length());
        // The first axis is worked out anew from the other two, so that all three are at right
        // angles in spite of the rounding.
        coins[row[1].integer()] = {type, {place, {up.cross(front), up, front}}};
    }
    if (coins.empty() || coins.size() > kMostCoins) return false;
    while (!pieces_.empty()) remove(pieces_.begin()->first);
    for (const auto& [id, coin] : coins) add(id, coin.type, coin.pose);
    return true;
}
