#pragma once

#include "src/Ports/Port.h"

/// The choice between paying on the web, with a bonus, and in the platform's store.
namespace Ports::BonusCenter {

inline const Port<bool(int64_t storeId)> isShowBonusCenterDialog{};
/// `chosen` gets true for the web. It is dropped when the player closes the dialog.
inline const Port<void(const Value& data, const Once<bool>& chosen)> openBonusCenterDialog{};
/// The bonus center wants its free, or its paid, advert shown.
inline const Port<bool()> isTriggerShow{};
inline const Port<bool()> isTriggerPaidShow{};

} // namespace Ports::BonusCenter
