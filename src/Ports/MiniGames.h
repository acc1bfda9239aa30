#pragma once

#include "src/Ports/Port.h"

/// What all mini-games share.
namespace Ports::MiniGames {

inline const Port<void(const Once<>& next)> checkAndShowRemind{};
inline const Port<bool()> getIsChooseGameActive{};
inline const Port<void(const Once<>& next)> openChooseGameDialog{};
/// Opens the chooser at once when one of its games is finished, and says whether it did.
inline const Port<bool()> openChooserIfAnyFinished{};
/// Removes the games that the player did not choose from a table of activity states, and fetches the others.
inline const Port<void(const Value& states)> chooseGameCheck{};
/// The activity is one of the games to choose from, and the player has not chosen it.
inline const Port<bool(int activityId)> isGameLeftOut{};

} // namespace Ports::MiniGames
