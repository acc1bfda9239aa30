#pragma once

#include <algorithm>
#include <array>
#include <vector>

/// The road of the dice event, for client and server: four levels of cells, counted from the start at 0.
namespace CircusRoad {

/// The die's eight sides. Colours stand on the cells, in this order and again from the start.
enum Side { Red = 1, Yellow, Purple, Orange, Green, Blue, Coins, MoreCoins };
inline constexpr int kColours = 6, kSides = 8;

/// A clown who reaches `from` slides down to `to`.
struct Slide {
    int from, to;
};
struct Level {
    int last; // the cell at which the feature is won
    std::vector<int> coinReward;
    int lastTwoReward; // the last cell before it with a prize
    Slide slide = {0, 0};
};

inline const std::array<Level, 4>& levels()
{
    static const std::array<Level, 4> all = {{{18, {1, 7, 11, 15}, 16},
                                              {22, {2, 6, 10, 15, 18}, 20, {15, 9}},
                                              {26, {3, 15, 18, 23}, 24, {15, 8}},
                                              {30, {3, 15, 20, 26}, 28, {27, 20}}}};
    return all;
}

/// What a cell, a slot of the wheel or a card brings: coins in rolls ("win"), or so much more for the free
/// games.
struct Find {
    const char* kind;
    int amount;
};
inline constexpr Find kWheel[] = {{"win", 3},          {"delta_fg_num", 2}, {"win", 1},
                                  {"delta_hammer", 3}, {"win", 5},          {"delta_row", 1}};
inline constexpr Find kCards[] = {{"win", 2}, {"delta_fg_num", 1}, {"delta_hammer", 2}, {"delta_fg_num", 3}};

/// 0 for the start and for the end.
constexpr int colourOf(int cell, int last)
{
    return cell <= 0 || cell >= last ? 0 : (cell - 1) % kColours + 1;
}

/// The next cell of the colour, or else the end.
constexpr int cellAfter(int cell, int colour, int last)
{
    while (++cell < last)
        if (colourOf(cell, last) == colour) break;
    return std::min(cell, last);
}

} // namespace CircusRoad
