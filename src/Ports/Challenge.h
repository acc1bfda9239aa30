#pragma once

#include "engine/core/Geometry.h"
#include "src/Ports/Port.h"

/// The challenge ladder.
namespace Ports::Challenge {

inline const Port<bool()> isOpen{};
inline const Port<bool()> isGuideMode{};
inline const Port<double()> getNextRoundTs{};
/// Flies the token of a spin from this place in the world.
inline const Port<void(int mission, Vec2 from)> tryCollectToken{};
inline const Port<void(const Once<>& next)> autoPopMainDialog{};

} // namespace Ports::Challenge
