/*
 * Carries one receipt at a time to the server and sends it again on a timer. `send` builds the
 * message, and `transmit` stores it in the database, lists it as unanswered while connected and
 * starts the timer, whose resend reads the stored copy and goes through `transmit` again. `forget`
 * ends this by emptying the store. The list of unanswered messages serves to tell which order a
 * reply is about. The queue of early payments is kept apart from both, in memory.
 */
#include "src/Controllers/Purchase/PurchaseVerification.h"

#include "engine/core/Json.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Purchase/ProductIds.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/Socket.h"

namespace {

constexpr const char* ALL_UNRESUMED_PURCHASE = "all_unresumed_purchase";
constexpr const char* kCouponRecord = "record_buy_couponId";
constexpr const char* kRefusedOrders = "refused_orders";
constexpr double kResendInterval = 15; // seconds
// Counts the first send, which has a `count` of 1. Resends go out with 2 to 5, and at 6 the resend
// returns before `transmit`.
constexpr int kMostSends = 5;

} // namespace

void PurchaseVerification::serve(int64_t player)
{
    int64_t before = std::exchange(player_, player);
    // The first login keeps what was queued before it, and a new login of the same player loses
    // nothing. Only a change of player drops the queue and the stored message.
    if (before == 0 || before == player) return;
    recoverData_.clear();
    couponID_ = 0;
    forget();
}

void PurchaseVerification::send(const Payment& payment, const char* verifyCommand)
{
    Value message{{"cmd", verifyCommand},
                  {"data", payment.msg},
                  {"buy_status", User::getInstance().loginValue("buy_status")},
                  {"item_id", ProductIds::storeIdOf(payment.productId)},
                  {"count", 1},
                  {"where", payment.context.whereTag}};
    if (payment.couponID) message.set("coupon_id", payment.couponID);
    if (!payment.context.buyTag.empty()) message.set(PAYTAG, payment.context.buyTag);
    for (const auto& [name, value] : payment.context.moreArgs.fields()) message.set(name, value);
    PurchaseProtocol::record(115, {{"current", "send_newPay"}});
    transmit(message);
}

Value PurchaseVerification::orderOf(const Value& message)
{
    return json::parse(message["data"].text()).value["orderId"];
}

void PurchaseVerification::transmit(const Value& message)
{
    // There is room for one message: a later payment overwrites the earlier one, which is then no
    // longer resent.
    database_.set(ALL_UNRESUMED_PURCHASE, message);
    PurchaseProtocol::print("sends", message);
    // A resend takes the place of its earlier entry and moves to the end, so `identify` finds an
    // order once at most.
    std::erase_if(unanswered_, [&](const Value& sent) { return orderOf(sent) == orderOf(message); });
    if (Socket::getInstance().isConnected()) unanswered_.push_back(message);
    Socket::getInstance().send(NEW_PAY, message);
    TimerCallFunc::addCallFunc([this] { resendUnresumedPurchase(); }, kResendInterval, *this, "resend");
}

void PurchaseVerification::resendUnresumedPurchase()
{
    Value message = database_.get(ALL_UNRESUMED_PURCHASE);
    if (!message.isTable()) return;
    PurchaseProtocol::record(120, {{"current", "resend_newPay"}});
    message.set("count", message["count"].number(1) + 1);
    if (message["count"].number() > kMostSends) return;
    if (message["coupon_id"].number() == 0 && getPendingCouponID())
        message.set("coupon_id", getPendingCouponID());
    transmit(message);
}

void PurchaseVerification::forget()
{
    database_.set(ALL_UNRESUMED_PURCHASE, {});
    TimerCallFunc::unscheduleFunc("resend", *this);
}

void PurchaseVerification::forget(const Value& orderId)
{
    if (orderOf(database_.get(ALL_UNRESUMED_PURCHASE)) == orderId) forget();
}

Value PurchaseVerification::identify(const Value& reply)
{
    auto isAbout = [&](const Value& sent) {
        return reply["orderId"].isText() ? orderOf(sent) == reply["orderId"]
                                         : sent["item_id"] == reply["item_id"];
    };
    auto answered = std::ranges::find_if(unanswered_, isAbout);
    // With neither an order nor a known item, the reply is taken for the oldest message. If A and
    // B wait, it goes to A, and the next such reply to B.
    if (answered == unanswered_.end() && !reply["orderId"].isText()) answered = unanswered_.begin();
    if (answered != unanswered_.end()) {
        latestAnswered_ = orderOf(*answered);
        unanswered_.erase(answered);
    }
    if (reply["orderId"].isText()) return reply;
    Value identified = reply.deepCopy();
    identified.set("orderId", latestAnswered_); // a resend is answered, too
    return identified;
}

bool PurchaseVerification::isFirstRefusal(const Value& orderId)
{
    constexpr size_t kMostKept = 50;
    Value refused = database_.get(kRefusedOrders, Value::list({}));
    // Without an order there is nothing to remember, so such a refusal counts as the first.
    if (!orderId.exists()) return true;
    if (refused.placeOf(orderId) > 0) return false;
    refused.add(orderId);
    // Places count from 1, so this drops the oldest. The 51st order pushes out the first, which
    // would then count as a first refusal again.
    if (refused.length() > kMostKept) refused.removeItem(1);
    database_.set(kRefusedOrders, refused);
    return true;
}

// --- The queue ---

void PurchaseVerification::enqueue(const Payment& payment)
{
    resumeDisconnectData(payment.orderId); // some stores report it at the start and at the login
    recoverData_.push_back(payment);
    setPendingCouponID(payment.couponID);
}

std::optional<PurchaseVerification::Payment> PurchaseVerification::dequeue()
{
    if (recoverData_.empty()) return std::nullopt;
    Payment latest = std::move(recoverData_.back());
    recoverData_.pop_back();
    return latest;
}

void PurchaseVerification::resumeDisconnectData(const Value& orderId)
{
    std::erase_if(recoverData_, [&](const Payment& queued) { return orderId == queued.orderId; });
}

// --- The coupon ---

int64_t PurchaseVerification::getPendingCouponID() const
{
    return couponID_ ? couponID_ : libMM::getIntegerForKey(kCouponRecord);
}

void PurchaseVerification::setPendingCouponID(int64_t coupon)
{
    couponID_ = coupon;
    if (coupon > 0) libMM::setIntegerForKey(kCouponRecord, static_cast<double>(coupon));
}

// Both copies are zeroed, since `getPendingCouponID` falls back to the stored one when the field
// is 0.
void PurchaseVerification::clearPendingCouponID()
{
    couponID_ = 0;
    libMM::setIntegerForKey(kCouponRecord, 0);
}
