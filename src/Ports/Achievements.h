#pragma once

#include "src/Ports/Port.h"

/// Achievements.
namespace Ports::Achievements {

inline const Port<void()> openMain{};
inline const Port<void(bool isSpinning)> setSpinState{};
inline const Port<void(bool isEntering)> setEnterLobbyState{};
/// True when the hidden achievement can be collected, or has been.
inline const Port<bool(int number)> isHiddenAchievementUnlocked{};
/// Shows what was completed meanwhile, and returns whether there is anything.
inline const Port<bool(const Value& options, const Once<>& next)> switchToAutoMode{};
/// Achievements that are completed from now on wait for switchToAutoMode.
inline const Port<void()> switchToManualMode{};
inline const Port<void(const std::string& key)> sendUpdateSimpleAchievement{};

} // namespace Ports::Achievements
