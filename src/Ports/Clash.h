#pragma once

#include "src/Ports/Port.h"

/// The spin race against an opponent.
namespace Ports::Clash {

inline const Port<bool()> isClashOpen{};
inline const Port<bool()> isClashEnded{};
inline const Port<bool()> checkChallengeTimeEnded{};
inline const Port<bool()> checkCanTriggerClash{};
inline const Port<void(const Once<>& next)> popupMatchDialog{};
inline const Port<void(const Once<>& next)> checkPopResultDialog{};
/// The player wants to leave a theme. In a round's last minutes he is asked first, and may stay.
inline const Port<void(const Once<>& leave)> askBeforeLeaving{};

} // namespace Ports::Clash
