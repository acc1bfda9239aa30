#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"

/// The store of this build, behind the platform's one billing service.
class BillingPlugin : public Object {
public:
    enum Outcome { Paid = 0, Failed = -1, Cancelled = -2, Deferred = -3 };
    /// Gets each outcome, and each unfinished purchase that is found: the receipt and {productId, orderId}.
    using PaymentCallback = std::function<void(Outcome ret, const std::string& msg, const Value& purchase)>;
    struct StoreBuild;

    /// Null on builds without a store.
    static std::shared_ptr<BillingPlugin> create(PaymentCallback report);
    BillingPlugin(const StoreBuild& store, PaymentCallback report) : store_(store), report_(std::move(report))
    {
    }

    /// The command by which the server verifies this store's receipts.
    const char* verifyCommand() const;
    /// Makes the call that the store expects when the application starts.
    void start();
    /// The receipt will name the item and the player. `prefix` is handed to the store as it is.
    void buy(int64_t storeId, const std::string& prefix);
    /// Finishes the transaction of an order that the server has. Any other stays with the store, so that a
    /// payment that was refused by mistake is sent again after the next login.
    void backgroundConsume(const Value& orderId);
    void queryPurchases();
    void restorePurchase();
    /// The Windows store can be asked only with a token from the server.
    void initSDK(const Value& access);

private:
    const StoreBuild& store_;
    PaymentCallback report_;
};
