#pragma once

#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/UICommonButton.h"

/// The standard button with a price in something that players win: its picture, then the amount.
namespace PurchaseBtn {

/// The price takes the place of the options' caption.
UICommonButton& createLargeBtn(Node& parent, const Reward& price, UICommonButton::Options options);

/// In dollars: as told, else as the store has it. 0 for a product that isn't on sale.
double priceOf(const Value& product);
/// The button that sells the product for money, with its price; none for one that isn't on sale.
void sell(Node& parent, const Value& product, UICommonButton::Options options);

} // namespace PurchaseBtn
