#pragma once

#include "engine/core/Value.h"

#include <algorithm>

/// The levels of a game whose prizes the player collects by hand, for client and server.
namespace GameLevels {

/// The `type` of a collect: the next level, which `index` names, or all that are reached.
inline constexpr int kCollectOne = 1, kCollectAll = 2;

/// The level whose prize is won next. Where the state tells which prizes were collected, it is the first that
/// was not; `cur_level` may then be further.
inline int next(const Value& state)
{
    Value collected = state["collect_flag"];
    if (!collected.isTable()) return std::max(1, state["cur_level"].countUpTo(INT16_MAX));
    size_t waiting = collected.placeOf(0);
    return static_cast<int>(waiting > 0 ? waiting : collected.length() + 1);
}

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
