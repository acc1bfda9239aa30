#pragma once

#include "src/SlotGameTheme/core/SlotSpinResult.h"

#include <algorithm>

namespace grimvale {

/// What the moons on reels 2 to 4 of a result mean: which reels sound when they land, whether the fourth is
/// worth some suspense, and which moons may go into a counter.
struct MoonLandings {
    struct Landing {
        int count = 0; // moons so far
        bool isWheel = false;
        std::vector<int> rows = {}; // of moons that are shown landing

        bool has(int row) const { return std::find(rows.begin(), rows.end(), row) != rows.end(); }
    };

    MoonLandings() = default;
    MoonLandings(const Value& item_list, bool isFree);

    std::map<int, Landing> landings; // by column
    bool anticipates = false;
    std::vector<SymbolCell> collected; // from the top down; none in free games
};

} // namespace grimvale
