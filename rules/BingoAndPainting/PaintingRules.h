#pragma once

/// What client and server both know of the monthly painting board.
namespace PaintingRules {

inline constexpr int kPainting = 50065; // its event
inline constexpr int kMissions = 5, kTargets = 5;

/// The backgrounds that are painted, one after the other, a month each.
inline constexpr int kFirstPicture = 3, kPictures = 6;

/// The level from which the board is open. `now` is in seconds since 1970.
constexpr int unlockLevel(double now)
{
    constexpr double kSince = 1'765'324'800; // 10 December 2025
    return now < kSince ? 30 : 100;
}

} // namespace PaintingRules
