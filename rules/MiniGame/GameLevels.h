#pragma once

#include "engine/core/Value.h"

/// The levels of a game whose prizes the player collects by hand, for client and server.
namespace GameLevels {

/// The `type` of a collect: the next level, which `index` names, or all that are reached.
inline constexpr int kCollectOne = 1, kCollectAll = 2;

/// The levels whose target the state's field has reached, collected or not.
inline int reached(const Value& state, const char* field)
{
    int levels = 0;
    for (const Value& target : state["target_list"].list())
        levels += state[field].number() >= target.number();
    return levels;
}

/// A prize waits to be collected.
inline bool isDue(const Value& state, int reached)
{
    return reached >= state["cur_level"].integer(1);
}

} // namespace GameLevels
