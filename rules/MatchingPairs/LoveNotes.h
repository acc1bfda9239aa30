#pragma once

#include "engine/core/Value.h"

#include <algorithm>

/// The album of the newer matching game, for client and server.
namespace LoveNotes {

inline constexpr int kCount = 25;
/// So many different notes win the entries of `catalog_grand`.
inline constexpr int kMilestones[] = {8, 16, kCount};

inline int different(const Value& counts)
{
    int owned = 0;
    for (const Value& count : counts.list()) owned += count.number() > 0;
    return owned;
}

/// How many milestones are reached.
inline std::ptrdiff_t reached(const Value& counts)
{
    return std::ranges::upper_bound(kMilestones, different(counts)) - std::begin(kMilestones);
}

/// The next milestone of the game's state is reached.
inline bool isPrizeDue(const Value& state)
{
    int64_t collected = state["catalog_collected"].integer();
    return collected >= 0 && collected < std::ssize(kMilestones) &&
           different(state["catalog"]) >= kMilestones[collected];
}

} // namespace LoveNotes
