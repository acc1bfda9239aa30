#pragma once

#include "platform/sdk/SdkSimulator.h"

/// Stands in for the platforms' stores, and takes no money. Like them, it keeps a paid transaction on the
/// device until the game finishes it.
///
/// - `buy` {store, productId, account, item, name, price} shows the PaymentSheet. It answers with a
///   transaction {productId, orderId, receipt}, or fails with {reason}: "cancelled", "deferred" or "failed".
/// - `awaitApproval` answers when a deferred payment has gone through.
/// - `queryPurchases` {account} answers with the list of unfinished transactions.
/// - `finish` {orderId} ends one.
class BillingSimulator : public SdkSimulator {
public:
    BillingSimulator();

    void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) override;

    /// The orders that were paid on this device and are not finished.
    static Value unfinished();
};
