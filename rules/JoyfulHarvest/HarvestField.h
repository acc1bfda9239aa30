#pragma once

#include <array>
#include <cstddef>

/// The field of the watering event, for client and server: twelve crops, which fill four orders.
namespace HarvestField {

inline constexpr std::array kMultipliers = {1, 2, 3};

struct Crop {
    int maxOwned;     // once the player owns so many, it gets no more water
    int exp;          // that another one takes to ripen
    int order, point; // it goes to this order, and is worth so much there
};
inline constexpr std::array<Crop, 12> kCrops = {{{7, 8, 1, 4},
                                                 {7, 8, 1, 4},
                                                 {7, 8, 1, 4},
                                                 {7, 8, 1, 4},
                                                 {7, 6, 2, 3},
                                                 {7, 6, 2, 3},
                                                 {7, 6, 2, 3},
                                                 {7, 6, 3, 2},
                                                 {7, 5, 3, 2},
                                                 {7, 5, 3, 2},
                                                 {7, 5, 4, 1},
                                                 {7, 5, 4, 1}}};

/// An order begins with so many free games, and each time its progress is full it gets another.
inline constexpr int kBaseGames = 5, kProgressMax = 6;
/// The golden cows in each order's free games.
inline constexpr std::array kCows = {15, 10, 5, 2};
inline constexpr int kOrders = static_cast<int>(kCows.size());

/// Crops and orders count from 1.
constexpr const Crop& crop(int number)
{
    return kCrops[static_cast<size_t>(number - 1)];
}

} // namespace HarvestField
