#pragma once

/// What the wheel of an opened fortune chest multiplies its contents by. Its sectors in this order, clockwise
/// from the top, are also those that a player's chests get in turn.
inline constexpr double kChestPowerUps[] = {2, 1.5, 2, 1.5, 2, 1.5, 3, 1.5};
