#pragma once

#include "src/Ports/Port.h"

/// The monthly painting board.
namespace Ports::Painting {

inline const Port<bool()> isAvailable{};
inline const Port<void()> updateSystemEndTs{};

} // namespace Ports::Painting
