#pragma once

#include "src/Ports/Port.h"

/// Achievements.
namespace Ports::Achievements {

inline const Port<void()> openMain{};
inline const Port<void(bool isSpinning)> setSpinState{};
inline const Port<void(bool isEntering)> setEnterLobbyState{};
/// Shows what was completed meanwhile, and returns whether there is anything.
inline const Port<bool(const Value& options, const Once<>& next)> switchToAutoMode{};

} // namespace Ports::Achievements
