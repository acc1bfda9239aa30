#pragma once

#include "engine/core/Geometry.h"

#include <optional>

/// How a season's skin differs from the album's layout. Positions are in the header.
struct CollectionSeasonConfig {
    /// The defaults for a skin without a row.
    static CollectionSeasonConfig of(int skinID);

    std::optional<Vec2> boardPos = {};
    const char* btnClosePath = "commonImages/btn_close01.png";
    const char* btnInfoPath = "commonImages/btn_info02.png";
    Vec2 cardNodePos{0, -408};
    Vec2 wildCardNodePos{-200, -434};
    Vec2 countdownPos{0, -461};
    Vec2 taskOffset = {};
    /// Of the text below the last line of sets.
    Color color{8, 36, 63};
    std::optional<Color> outLine = {};
};
