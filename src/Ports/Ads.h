#pragma once

#include "src/Ports/Port.h"

class Node;
class Prize;

/// Rewarded adverts.
namespace Ports::Ads {

inline const Port<void()> updateUserType{};
/// Gets every verification reply, whatever its status.
inline const Port<void(const Value& reply)> onNewPay{};
/// The player came by a paid campaign, and sees adverts first.
inline const Port<bool()> isUserLL{};
inline const Port<bool()> canShowAds{};
/// All packages of the adverts' screens are on the device.
inline const Port<bool()> hasDownloadEnd{};
inline const Port<bool()> checkWatchAds{};
/// The multiplier wheel after a big win. Returns whether it opens.
inline const Port<bool(const Once<>& next)> onCheckBigWinWheel{};
/// Whether a player out of coins is offered the booster "double_ad_rewards_popup", and "ad_free_coins".
inline const Port<bool()> hasDoubleAdRewards{};
inline const Port<bool()> checkCanPopupEnterLobby{};
/// Whether an advert may multiply the time bonus.
inline const Port<bool()> checkTimeBonusCanLook{};

/// A dialog whose coins an advert may multiply. The wheel's buttons send the command that collects them.
struct WheelHost {
    const char* dialog_type;
    Node& parent;
    Node& mult_coins_node;                      // the multiplier flies there
    std::function<void(const Prize&)> rewarded; // the reply has come; the host pays it
    std::function<void(double multi)>
        collect_event; // after a reply with `ads_wheel_rate`, when it has landed
};
/// Adds the wheel with its buttons, hidden. Returns the function that pops it in.
inline const Port<std::function<void()>(const WheelHost& host)> createWheelBtnNode{};
/// The doubling booster is on offer, or bought and running.
inline const Port<bool()> isDoubleAdRewardsOn{};

} // namespace Ports::Ads
