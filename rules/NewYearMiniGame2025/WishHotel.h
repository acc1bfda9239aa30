#pragma once

#include <algorithm>

/// The wish hotel, for client and server. Floors count from 1.
namespace WishHotel {

inline constexpr int kFloors = 20;
inline constexpr int highEndLevelList[] = {3, 6, 10, 13, 16};
/// Behind its doors: the detective's suitcases, and on the roof rockets, which fill one pot after the other.
inline constexpr int kSuitcases = 9, kRockets = 4, kPots = 5;

inline bool isHighEnd(int floor)
{
    return std::ranges::count(highEndLevelList, floor) > 0;
}

} // namespace WishHotel
