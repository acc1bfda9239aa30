#pragma once

/// The boards of the board jump. Cells are numbered from 1 along a path that begins at the lower left and
/// turns at each end of a row.
namespace JumpBoard {

inline constexpr int kColumns = 6, kCellsOfLevel[] = {60, 78, 96, 114, 132, 150};
inline constexpr int kWheelSegments = 6;

} // namespace JumpBoard
