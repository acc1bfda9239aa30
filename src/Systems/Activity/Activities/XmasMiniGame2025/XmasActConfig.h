#pragma once

#include <array>

struct MiniGameDescriptor;

/// What the coin pusher's controller and screens are made of. The machine's own figures are in MachineTables.
namespace XmasActConfig {

MiniGameDescriptor describe();

/// The pieces' names in the collection, by set.
extern const std::array<std::array<const char*, 6>, 4> SetContentConfig;

/// The mini-slot's reels.
inline constexpr float kReelCell = 130;
inline constexpr double kExtraReelTime = 2; // the last reel rolls on while the first two agree

} // namespace XmasActConfig
