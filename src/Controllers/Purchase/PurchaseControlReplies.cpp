// How PurchaseControl handles the server's verdict on a payment, and the purchases that the server still
// holds.

#include "engine/core/Log.h"
#include "platform/Device.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Purchase/PurchaseAnalytics.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Ads.h"

namespace {

const KeptBlock clubBlock{"club_user"}, smashBlock{"smash"}, storeBlock{"store_info"};
const KeptBlock treatsBlock{"week_treats", {.storing = Keeping::Storing::Whole}},
    welcomeBlock{"welcome_back", {.storing = Keeping::Storing::Whole}},
    linkBlock{"payment_link_buy", {.storing = Keeping::Storing::Whole}};

} // namespace

void PurchaseControl::onNewPaySuccess(const Value& reply, std::string_view command)
{
    PurchaseProtocol::print("receives", reply);
    // A resend, a restore and the server's own push may all be answered for one order.
    if (handledOrders_.contains(reply["orderId"].text())) return settle(reply);
    tellBlocks(reply);
    bool isTicket = command == CONSUME_USER_BUCKS;
    if (isTicket || reply["order_status"] == PurchaseProtocol::Verified)
        onVerified(reply, isTicket);
    else if (reply["order_status"].exists())
        onNotVerified(reply);
}

/// The reply to a check of a payment link, or the server's own push. While the order's verification cannot
/// be had, a purchase that a login or a reconnect told of stands for it.
void PurchaseControl::onBonusCenterCheck(const Value& reply)
{
    if (!reply["err_code"].exists()) {
        if (!handledOrders_.contains(reply["orderId"].text())) link_.onVerified();
        return onNewPaySuccess(reply, "payment_link_check");
    }
    Value held = heldByServer();
    if (!held) return;
    held.set("order_status", PurchaseProtocol::Verified);
    onNewPaySuccess(held, "payment_link_check");
}

void PurchaseControl::tellBlocks(const Value& reply)
{
    if (reply["smash"].isTable()) EventCenter::pushEvent(EVENTNAMES::RIZE_VEZID::UPDATE_DATA);
    Ports::Activities::updateActivityData(reply);
    Ports::Ads::onNewPay(reply);
    ownStoredReply_ = reply.deepCopy();
    DataCenter::set(PurchaseProtocol::kStoredReply, ownStoredReply_);
}

/// The server has the order, so nothing of it needs to be kept on the device.
void PurchaseControl::settle(const Value& reply)
{
    if (reply["orderId"].isText()) handledOrders_.insert(reply["orderId"].text());
    if (iap_) iap_->backgroundConsume(reply["orderId"]);
    verification_.resumeDisconnectData(reply["orderId"]);
    verification_.forget(reply["orderId"]);
}

void PurchaseControl::onVerified(const Value& reply, bool isTicket)
{
    settle(reply);
    if (reply["payment_link_pay"] == 1) link_.onVerified();
    if (Device::shared().isMac())
        return announce(reply, {{"is_direct", true}, {"data", reply.deepCopy()}}, OpenStyle::AtOnce);

    resendCount_ = 0;
    User::getInstance().onIab_verify(reply);
    OpenStyle openStyle = std::exchange(collectStyle_, OpenStyle::AtOnce);
    if (openStyle != OpenStyle::AtOnce) PopupController::getInstance().setPopupState(true);
    PurchaseProtocol::record(116, {{"current", "newPay_success"},
                                   {"purchase_type", reply["type"].toText("unknow")},
                                   {"isOOC", DataCenter::get("config.oocTag", 0)},
                                   {"isTicket", isTicket ? 1 : 0}});
    verification_.clearPendingCouponID();
    announce(reply, {{"data", reply.deepCopy()}, {"open_style", openStyle}}, openStyle);
    DataCenter::set("config.oocTag", 0);
    if (!isTicket) PurchaseAnalytics::trackVerified(reply);
}

void PurchaseControl::announce(const Value& reply, const Value& event, OpenStyle openStyle)
{
    storeId_ = 0;
    auto callback = std::exchange(callback_, nullptr);
    // A listener that fails must not keep the purchase from being collected.
    errors::guard("purchase", [&] { EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_SUCCESS, event); });
    Ports::Purchase::handlePurchaseSuccess(reply, openStyle);
    if (callback) callback(reply);
}

void PurchaseControl::onNotVerified(const Value& reply)
{
    constexpr int kMostQueries = 9;
    constexpr double kQueryDelay = 3; // seconds
    verification_.forget();
    if (reply["order_status"] == PurchaseProtocol::NotYet) {
        PurchaseProtocol::record(117, {{"current", "valid_failed"}});
        if (++resendCount_ <= kMostQueries)
            TimerCallFunc::addCallFunc([this] { queryPurchases(); }, kQueryDelay, *this);
        return;
    }
    bool isRepeated = reply["order_status"] == PurchaseProtocol::Repeated;
    if (isRepeated) {
        PurchaseProtocol::record(118, {{"current", "repeat_order"}});
        verification_.clearPendingCouponID();
        settle(reply);
    } else {
        PurchaseProtocol::record(119, {{"current", "newpay_failed"}, {"status", reply["status"]}});
        resendCount_ = 0;
    }
    recoverPurchase();
    // The store reports a refused payment at each login, and it is sent again, in case that it was a mistake.
    if (!isRepeated && !verification_.isFirstRefusal(reply["orderId"])) return;
    fail({{"code", reply["status"]}, {"msg", isRepeated ? "repeat_order" : "newpay_failed"}});
}

// --- Purchases that the server holds ---

/// A copy of the purchase that a login, a reconnect or a refreshed balance has told of; else null.
Value PurchaseControl::heldByServer() const
{
    Value stored = DataCenter::get(PurchaseProtocol::kStoredReply);
    return stored.empty() || stored == ownStoredReply_ ? Value() : stored.deepCopy();
}

void PurchaseControl::recoverHeld(OpenStyle openStyle)
{
    constexpr int kMostAttempts = 3; // then the next purchase or login brings it up
    Value held = heldByServer();
    if (!held || !User::getInstance().getIsReady() || Ports::Purchase::isProcessingSuccess()) return;
    if (++recoveries_[held["orderId"].text()] <= kMostAttempts) collectHeld(held, openStyle);
}

void PurchaseControl::collectHeld(const Value& storeData, OpenStyle openStyle)
{
    bool isNew = !handledOrders_.contains(storeData["orderId"].text());
    if (isNew && storeData["item_id"] == storeId_) { // the buyer still waits for it
        Value reply = storeData.deepCopy();
        reply.set("order_status", PurchaseProtocol::Verified);
        onNewPaySuccess(reply, reply["bucks_pay"] == 1 ? CONSUME_USER_BUCKS : NEW_PAY);
    } else {
        settle(storeData);
        if (isNew) {
            User::getInstance().purchases.onVerified(storeData);
            PurchaseAnalytics::trackBonusCenterLoginRecoveryAnalytics(storeData);
        }
        Ports::Purchase::collectHeldPurchase(storeData, openStyle);
    }
    // What else the store reported during the login was neither sent nor queued.
    if (std::exchange(isPurchaseDisconnect_, false)) queryPurchases();
}
