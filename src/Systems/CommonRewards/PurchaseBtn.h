#pragma once

#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/UICommonButton.h"

/// The standard button with a price in something that players win: its picture, then the amount.
namespace PurchaseBtn {

/// The price takes the place of the options' caption.
UICommonButton& createLargeBtn(Node& parent, const Reward& price, UICommonButton::Options options);

/// In dollars: as told, else the usual one of such products, else as the store has it. 0 for a product that
/// isn't on sale.
double priceOf(const Value& product, double usual = 0);
/// The button that sells the product for money; null for one that isn't on sale. The price follows the
/// options' caption.
UICommonButton* sell(Node& parent, const Value& product, UICommonButton::Options options, double usual = 0);

} // namespace PurchaseBtn
