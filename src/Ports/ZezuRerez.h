#pragma once

#include "src/Ports/Port.h"

/// Zezu Rerez, the better features that a VIP boost brings in some slot themes.
namespace Ports::ZezuRerez {

/// The theme belongs to the current period.
inline const Port<bool(int themeId)> getIsGMTheme{};
/// The booster is on for the player in this theme.
inline const Port<bool(int themeId)> getIsThemeGMAvailable{};
/// The VIP level from which a boost counts in this theme.
inline const Port<int(int themeId)> getUnlockLevel{1};
/// The running theme's bar: 1 shown, 0 slid out, -1 when there is none.
inline const Port<int()> getRaroDozuvState{-1};

} // namespace Ports::ZezuRerez
