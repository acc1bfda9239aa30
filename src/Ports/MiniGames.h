#pragma once

#include "src/Ports/Port.h"

/// What all mini-games share.
namespace Ports::MiniGames {

inline const Port<void(const Once<>& next)> checkAndShowRemind{};
inline const Port<bool()> getIsChooseGameActive{};
inline const Port<void(const Once<>& next)> openChooseGameDialog{};

} // namespace Ports::MiniGames
