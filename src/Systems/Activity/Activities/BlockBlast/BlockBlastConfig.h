#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "rules/Pass/RankBands.h"

#include <array>

/// What the block puzzle's screens show of colours, catalogue and leaderboard.
namespace BlockBlastConfig {

/// Where the catalogue's page shows each set, and the piece on its cover.
struct CandyCover {
    Vec2 item_pos;
    int cover_piece;
};
inline constexpr std::array<CandyCover, 4> candyCoverConfig{
    {{{-132.5f, 64.5f}, 4}, {{133.5f, 64.5f}, 8}, {{-132.5f, -215.5f}, 6}, {{133.5f, -215.5f}, 1}}};

/// The last place of each of the leaderboard's bands.
inline constexpr std::array rankPrizeLayout{1, 3, 50, RankBands::kPlaces};
/// Their prizes: the players compete for the honour.
inline const std::array<Value, rankPrizeLayout.size()> rankRewardConfig{Value::table(), Value::table(),
                                                                        Value::table(), Value::table()};

/// By the index that the account keeps, from 1.
inline constexpr std::array blockColors{"blue", "green", "yellow", "pink"};

} // namespace BlockBlastConfig
