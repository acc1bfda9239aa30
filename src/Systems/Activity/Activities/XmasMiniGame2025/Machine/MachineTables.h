#pragma once

#include "engine/physics/Space.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"

#include <array>
#include <vector>

/// The coin pusher's figures. The world's units are its own: the field is 140 wide. x runs across it, y up,
/// and z towards the player.
namespace MachineTables {

inline constexpr Vec3 GRAVITY{0, -9.8f, 0};

namespace Friction {
inline constexpr float COIN = 0.52f, WALL = 0.1f, BOARD = 1.5f, FLOOR = 0.3f, FLOOR_SIDE = 0.3f;
}

/// In a saved pile. Who drops coins as fast as he can has 250.
inline constexpr size_t kMostCoins = 500;

struct CoinKind {
    float radius, height; // of the body; a hexagon's radius is that of its corners
    bool isHexagon = false;
    float mass = 50;
};
/// By E_COIN_TYPE, from 1.
const CoinKind& coinKind(int type);

/// The coins are made of one material.
inline constexpr float kLinearDamping = 0.1f, kAngularDamping = 0.9f;
inline constexpr std::array<Vec3, 4> E_COIN_CENTRAL_IMPULSE{
    Vec3{0, 1500, 1800}, {0, 2200, 2500}, {0, 3300, 4200}, {0, 1800, 2000}};

struct Range {
    float min, max;
};
inline constexpr Range kSpawnX{-47, 47}, kSpawnZ{-87, -30}, kClickX{-60, 60}, kClickZ{-100, 170};
inline constexpr float kSpawnY = 50, kBoardTop = 15.5f;
/// The walls at both sides and at the back.
inline constexpr float kSide = 70, kBack = -120;
/// Between these places along z, the board has a gap at each side, which a wall can close.
inline constexpr float kOpen = 22, kFront = 160, kWallX = 48.6f, kWallHeight = 16;
/// The middle of a tower that stands on the hole.
inline constexpr Vec3 kTowerPlace{0, kBoardTop + 15.4f, 89};

/// A coin below this height has left the machine.
inline constexpr float KILL_Y = -60;
/// Corners in x and z.
using Polygon = std::vector<std::pair<float, float>>;
extern const std::vector<Polygon> LOST_AREA;
extern const Polygon AVAILABLE_AREA, HOLE_AREA;
bool contains(const Polygon& area, Vec3 point);

enum Pusher { Pusher_Short, Pusher_Long, Pusher_Super };
struct PusherStroke {
    float far, near; // along z
    double seconds;  // for one way
};
inline constexpr PusherStroke PusherConfig[]{{-214, -149, 2.03}, {-214, -108.1f, 3.3}, {-214, 6.5f, 6.8}};
inline constexpr Vec3 kPusherHalf{66, 7, 216}, kPusherOffset{0, 22.5f, 0};

} // namespace MachineTables
