#pragma once

#include "src/Ports/AdsAttribution.h"
#include "src/Ports/AdsWheel.h"

/// Rewarded adverts.
namespace Ports::Ads {

/// Gets every verification reply, whatever its status.
inline const Port<void(const Value& reply)> onNewPay{};
/// The player came by a paid campaign, and sees adverts first.
inline const Port<bool()> isUserLL{};
inline const Port<bool()> canShowAds{};
/// All packages of the adverts' screens are on the device.
inline const Port<bool()> hasDownloadEnd{};
inline const Port<bool()> checkWatchAds{};
/// Whether a player out of coins is offered the booster "double_ad_rewards_popup", and "ad_free_coins".
inline const Port<bool()> hasDoubleAdRewards{};
inline const Port<bool()> checkCanPopupEnterLobby{};
/// The doubling booster is on offer, or bought and running.
inline const Port<bool()> isDoubleAdRewardsOn{};

} // namespace Ports::Ads
