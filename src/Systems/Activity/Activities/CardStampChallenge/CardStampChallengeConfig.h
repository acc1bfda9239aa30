#pragma once

#include "engine/core/Geometry.h"

#include <string>
#include <vector>

class ActivityController;

/// The mini-games whose tokens count for the card-stamp challenge. A game takes part once it names its moves,
/// beside its controller:
///
///     const CardStampChallengeConfig::Game blockStamps(Games::kBlockBlast.id, {"its_move"});
namespace CardStampChallengeConfig {

struct ActInfo {
    int id;
    Vec2 token_pos; // of its token's picture, above the game's name
    float token_scale = 0.4f;
    /// The commands that spend its tokens; their replies bring the challenge's state.
    std::vector<std::string> moves = {};

    std::string title() const;
    /// Null while the game or its package is missing.
    ActivityController* ctl() const;
};

struct Game {
    Game(int id, const std::vector<std::string>& moves);
};

const std::vector<ActInfo>& ACT_INFO();
bool takesPart(int id);
/// The row of a game's activity id; the first row for an id that has none.
const ActInfo& of(int id);

} // namespace CardStampChallengeConfig
