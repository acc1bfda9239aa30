#pragma once

#include "engine/core/Value.h"

/// The player's purchase history and store terms.
class UserPurchases {
public:
    void onLogin(const Value& reply);
    void onStore(const Value& store_info);
    /// A purchase that the platform and the server have verified.
    void onVerified(const Value& reply);
    bool isFirstPurchase() const { return total_purchase <= 0; }

    // Prices are whole dollars, rounded up.
    double last_purchase = 0, max_purchase = 0;
    double last_purchase_time = 0; // 1 after a purchase of this session
    double total_purchase = 0;     // the number of purchases
    double user_total_purchase = 0;
    double first_store_buy = 0;
    double storeFirstPurchaseRatio = 0; // the bonus of the first purchase
    double rTag = -1; // the server's class of the player as a buyer; -1 until it has told one

    Value saleRatio, sale_history; // lists, one number for each kind of offer
    double saleExpireTime = 0;     // seconds
    double saleStartTime = 0;      // on the device's clock
};
