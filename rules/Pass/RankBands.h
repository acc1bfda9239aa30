#pragma once

#include "engine/core/Value.h"

/// The leaderboards of passes and events, for client and server.
namespace RankBands {

inline constexpr int kPlaces = 100; // that are listed
/// The last place of each band. Its players win the same prize.
inline constexpr int kEnds[] = {1, 5, 10, 25, 50, kPlaces};

inline Value ends()
{
    Value places = Value::table();
    for (int place : kEnds) places.add(place);
    return places;
}

} // namespace RankBands
