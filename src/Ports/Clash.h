#pragma once

#include "src/Ports/Port.h"

/// The spin race against an opponent.
namespace Ports::Clash {

inline const Port<bool()> isClashOpen{};
inline const Port<bool()> isClashEnded{};
inline const Port<bool()> checkChallengeTimeEnded{};
inline const Port<bool()> checkCanTriggerClash{};
/// Returns whether it opens.
inline const Port<bool(const Once<>& next)> popupMatchDialog{};
inline const Port<void(const Once<>& next)> checkPopResultDialog{};

} // namespace Ports::Clash
