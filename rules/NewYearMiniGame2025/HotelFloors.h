#pragma once

#include <algorithm>

/// The floors of the wish hotel, for client and server. They count from 1.
namespace HotelFloors {

inline constexpr int kCount = 20;
inline constexpr int highEndLevelList[] = {3, 6, 10, 13, 16};

inline bool isHighEnd(int floor)
{
    return std::ranges::count(highEndLevelList, floor) > 0;
}

} // namespace HotelFloors
