#pragma once

#include "engine/core/Value.h"

namespace grimvale {

/// What the reels roll in free games, from the theme's reel configuration: those that the server made wild
/// have strips of their own. It counts them from 0.
inline Value freeStrips(const Value& reelConfig, const Value& wild_reel_list)
{
    Value strips = reelConfig["theme_reels"].deepCopy();
    for (const Value& index : wild_reel_list.list()) {
        auto col = static_cast<int>(index.integer()) + 1;
        if (Value wild = reelConfig["custom_reels"][col]) strips.set(col, wild);
    }
    return strips;
}

} // namespace grimvale
