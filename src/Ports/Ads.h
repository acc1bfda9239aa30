#pragma once

#include "src/Ports/Port.h"

/// Rewarded adverts.
namespace Ports::Ads {

inline const Port<void()> updateUserType{};
/// The player came by a paid campaign, and sees adverts first.
inline const Port<bool()> isUserLL{};
inline const Port<bool()> canShowAds{};
inline const Port<bool()> checkWatchAds{};
/// The multiplier wheel after a big win. Returns whether it opens.
inline const Port<bool(const Once<>& next)> onCheckBigWinWheel{};

} // namespace Ports::Ads
