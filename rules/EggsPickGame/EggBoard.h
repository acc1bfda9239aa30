#pragma once

/// The egg hunt's nests, and the slots of its wheel. Nests are numbered from 1, row by row from the top left.
namespace EggBoard {

inline constexpr int kEggsInRow = 5, kEggs = 25;
inline constexpr int kWheelSlots = 15;

} // namespace EggBoard
