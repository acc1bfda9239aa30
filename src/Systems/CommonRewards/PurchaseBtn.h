#pragma once

#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/UICommonButton.h"

/// The standard button with a price in something that players win: its picture, then the amount.
namespace PurchaseBtn {

/// The price takes the place of the options' caption.
UICommonButton& createLargeBtn(Node& parent, const Reward& price, UICommonButton::Options options);

} // namespace PurchaseBtn
