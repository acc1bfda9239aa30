#pragma once

#include "engine/core/Geometry.h"

#include <map>
#include <string>
#include <vector>

class ActivityController;

/// The mini-games whose tokens count for the card-stamp challenge. Each enters itself beside its controller:
///
///     const CardStampChallengeConfig::Game raffleStamps({50092, "Raffle", {-40, 22}, 0.4f,
///     {"raffle_draw"}});
namespace CardStampChallengeConfig {

struct ActInfo {
    int id;
    std::string str; // the game's name
    Vec2 token_pos;  // of its token's picture, above that name
    float token_scale;
    /// The commands that spend its tokens; their replies bring the challenge's state.
    std::vector<std::string> moves = {};

    /// Null while the game or its package is missing.
    ActivityController* ctl() const;
};

struct Game {
    Game(ActInfo row);
};

/// By the games' activity ids.
const std::map<int, ActInfo>& ACT_INFO();
/// The default row for an id that has none.
const ActInfo& of(int id);

} // namespace CardStampChallengeConfig
