#pragma once

#include "src/Ports/Port.h"

/// The monthly painting board.
namespace Ports::Painting {

inline const Port<bool()> isAvailable{};
/// True on the first day of a run.
inline const Port<bool()> needShowLobbyAdv{};
inline const Port<void()> updateSystemEndTs{};

} // namespace Ports::Painting
