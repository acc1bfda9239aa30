#pragma once

#include <array>

/// The board of the totem deal, which client and server share: columns of one-cell reels. Cells count from 0,
/// rows from the top.
namespace TotemDealBoard {

inline constexpr int kColumns = 5, kRows = 8;
/// It opens with these lowest rows. The elephant opens the others.
inline constexpr int kFirstRows = 4;

/// What a cell holds below this is no coin, but one of the totems, or nothing.
inline constexpr int kLeastCoin = 10;
enum Totem { Caiman = 1, Elephant = 2, Panther = 4 };

/// The strip that the reels roll through: nothing, totems, and coins in hundredths of the deal's bet.
inline constexpr std::array<int, 96> kBonusReel = {
    1,   0, 2,   0, 0,  4, 0, 1,   300, 150, 100, 150, 50, 1, 200, 0, 2, 0, 0,   0,  0, 2,    150, 200,
    4,   0, 100, 2, 20, 0, 0, 30,  4,   500, 0,   1,   0,  0, 0,   4, 0, 0, 2,   0,  0, 1000, 0,   0,
    0,   4, 0,   0, 1,  0, 0, 50,  100, 20,  0,   0,   0,  0, 2,   0, 0, 1, 100, 10, 4, 50,   0,   2,
    200, 0, 0,   4, 0,  0, 1, 300, 0,   0,   4,   0,   0,  1, 0,   0, 2, 0, 500, 0,  0, 0,    0,   1000};

} // namespace TotemDealBoard
