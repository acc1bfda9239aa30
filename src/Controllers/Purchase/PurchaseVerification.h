#pragma once

#include "engine/core/Object.h"
#include "src/Model/Database.h"

#include <optional>
#include <vector>

/// Gets the receipts of paid purchases to the server. It sends the latest one again until it is answered, and
/// queues those that the store reports before the player is ready.
class PurchaseVerification : public Object {
public:
    /// What the buyer said of a purchase.
    struct Context {
        std::string buyTag, whereTag;
        Value moreArgs;
    };
    struct Payment {
        std::string msg; // the receipt
        std::string productId, orderId;
        int64_t couponID = 0;
        Context context;
    };

    /// A login of this player. What another one has paid for stays with the store until he is back.
    void serve(int64_t player);
    void send(const Payment& payment, const char* verifyCommand);
    /// The reply with its `orderId`. A server may leave it out, and answers in turn.
    Value identify(const Value& reply);
    /// What had no reply over the lost connection gets none.
    void onConnected() { unanswered_.clear(); }
    /// True the first time, also after a restart: the store reports a refused order at each login.
    bool isFirstRefusal(const Value& orderId);
    /// Deletes the stored message, which ends its resends.
    void forget();
    /// The same, only when the message is of this order.
    void forget(const Value& orderId);

    void enqueue(const Payment& payment);
    /// Takes the latest queued payment.
    std::optional<Payment> dequeue();
    /// Removes the queued payment of an order that the server has already.
    void resumeDisconnectData(const Value& orderId);

    /// The coupon of the purchase in progress, 0 for none. It outlives the run.
    int64_t getPendingCouponID() const;
    void setPendingCouponID(int64_t coupon);
    void clearPendingCouponID();

private:
    static Value orderOf(const Value& message);
    void transmit(const Value& message);
    void resendUnresumedPurchase();

    Database database_{"dizirarar.db"};
    std::vector<Payment> recoverData_;
    std::vector<Value> unanswered_; // the messages of this connection, one for each order
    Value latestAnswered_;          // an order
    int64_t couponID_ = 0;
    int64_t player_ = 0; // 0 before the first login
};
