#pragma once

#include "src/Ports/Port.h"

class Node;
class Prize;

/// The wheel that multiplies coins after an advert.
namespace Ports::Ads {

/// Whether an advert may multiply the time bonus.
inline const Port<bool()> checkTimeBonusCanLook{};

/// A dialog whose coins an advert may multiply. The wheel's buttons send the command that collects them.
struct WheelHost {
    const char* dialog_type;
    Node& parent;
    Node& mult_coins_node;                      // the multiplier flies there
    std::function<void(const Prize&)> rewarded; // the reply has come; the host pays it
    std::function<void(double multi)>
        collect_event;                       // after a reply with `ads_wheel_rate`, when it has landed
    std::function<void()> noAdsCollect = {}; // of a host that collects by itself when no advert is watched
};
/// Adds the wheel with its buttons, hidden. Returns the function that pops it in, or none while adverts
/// cannot be shown.
inline const Port<std::function<void()>(const WheelHost& host)> createWheelBtnNode{};

} // namespace Ports::Ads
