#pragma once

#include "engine/core/Value.h"
#include "engine/physics/RigidWorld.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineTables.h"

#include <functional>
#include <map>
#include <optional>

/// The coin pusher without its picture: coins that lie in the machine, the pusher that shoves them over the
/// front edge, and the gaps at both sides in which they get lost. The same drops and times give the same run.
class CoinMachine {
public:
    struct Coin {
        int type;
        Pose pose;
        bool isRising = false; // a tower that is still partly below the board
    };
    /// A coin that has left the machine.
    struct Fall {
        int64_t id;
        int type;
        bool isLost;
        Vec3 place; // where it went over the edge
    };

    explicit CoinMachine(float frontFriction = MachineTables::Friction::FLOOR,
                         float edgeFriction = MachineTables::Friction::FLOOR_SIDE);

    /// Lets a coin fall at this place, as near as the machine allows. The id is the caller's.
    void drop(int64_t id, int type, float x, float z, float height = MachineTables::kSpawnY);
    /// Lets a tower of coins rise through the hole in the board.
    void raiseTower(int64_t id);
    void remove(int64_t id);
    /// The coins that have left meanwhile.
    std::vector<Fall> advance(double seconds);

    /// Chooses each stroke as it begins. Without it, all are short.
    std::function<MachineTables::Pusher()> chooseStroke;
    /// No coin gets lost while the walls are up.
    void setWalls(bool areUp);
    /// Throws all coins a little forward. The strength is 1 to 4.
    void shake(int strength);

    std::map<int64_t, Coin> coins() const;
    bool has(int64_t id) const { return pieces_.contains(id); }
    /// Null for a coin that isn't there.
    std::optional<Vec3> placeOf(int64_t id) const;
    /// Units a second of the machine's own time; below 0 while the coin falls.
    float climbOf(int64_t id) const { return world_.speed(pieces_.at(id).body).y; }
    bool hasTower() const;
    bool isTowerRising() const;
    float pusherFront() const;
    float wallHeight() const { return wallHeight_; }

    /// The coins and their places, as a list.
    Value save() const;
    /// Puts saved coins back in place of all others. False, without any change, when the text is broken or
    /// has coins outside the machine.
    bool restore(const Value& saved);

private:
    struct Piece {
        int type;
        RigidWorld::Body body;
        bool isRising = false;
    };

    void buildMachine(const RigidWorld::Material& front, const RigidWorld::Material& edge);
    void add(int64_t id, int type, const Pose& pose);
    void step();
    void movePusher();
    void moveWalls();
    void moveTower(int64_t id);
    void bringBackAstray();
    std::vector<Fall> takeFallen();

    RigidWorld world_;
    std::map<int64_t, Piece> pieces_;
    RigidWorld::Body pusher_ = 0, walls_[2] = {};
    MachineTables::Pusher stroke_ = MachineTables::Pusher_Short;
    double strokeTime_ = 0, waiting_ = 0;
    bool areWallsUp_ = false;
    float wallHeight_ = 0; // 0 to 1
};
