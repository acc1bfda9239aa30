#pragma once

#include "engine/core/Value.h"
#include "src/Ports/Port.h"

class Node;

/// The boosters that a player's first purchase brings.
namespace Ports::ChargeBonus {

/// The last step after a purchase's rewards: shows the boosters when they are due.
inline const Port<void(const Once<>& next)> createChargeBonusDialog{};
/// The booster is running.
inline const Port<bool()> canPlayAllUnLock{};
inline const Port<bool()> canPlayExpDouble{};
/// Their adverts, for a slot of this {width, height}.
using AdvertMaker = Port<std::shared_ptr<Node>(const Value& slotSize)>;
inline const AdvertMaker createAllThemeUnLockAd{};
inline const AdvertMaker createExpDoubleAd{};

} // namespace Ports::ChargeBonus
