#pragma once

#include "engine/core/Value.h"

/// What the attribution, analytics and support services hear of purchases. The attribution tokens of each
/// store build stand in `attribution.json`.
namespace PurchaseAnalytics {

/// The player has tapped a buy button.
void trackBuyCallbackAnalytics(int64_t storeId, const std::string& productId, const std::string& prizeType);
/// All reports of a verified purchase. Also adds its price to the player's total.
void trackVerified(const Value& reply);
/// The revenue of a payment link whose purchase arrives with a login. Other purchases are passed over.
void trackBonusCenterLoginRecoveryAnalytics(const Value& reply);
/// The revenue report alone. `reply` is empty for a purchase in the web shop.
void trackPurchaseSuccessAnalytics(const Value& reply, double price, const Value& revenueData);

} // namespace PurchaseAnalytics
