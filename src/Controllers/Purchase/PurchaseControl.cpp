/*
 * Carries a purchase from the tapped button to the receipt that is sent to the server. betterBuy
 * clears what the previous purchase left and goes, by way of the ticket or web dialog if one
 * applies, to buy, which stores the payment in real_call_ and asks the server first. onCheckNewPay
 * then refuses, or lets onAllowed spend the ticket, open the web page or run the stored payment.
 * The store's answer comes back through paymentCallback, and verify sends it on or queues it until
 * recoverPurchase takes it out.
 */
#include "src/Controllers/Purchase/PurchaseControl.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "platform/Device.h"
#include "platform/Secrets.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Controllers/Purchase/ProductIds.h"
#include "src/Controllers/Purchase/PurchaseAnalytics.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/BonusCenter.h"
#include "src/Ports/Store.h"
#include "src/Ports/Tickets.h"

#include <cmath>

namespace {

enum CheckCode { PurchaseHeld = 2, ItemExpired = 4, NoSuchItem = 5, NoWebOrder = 6 };

// Unlike fail, this pushes no PURCHASE_FAILED; onCheckNewPay ends a refusal with its own event.
void refuseToBuy(int aid, const char* current, const Value& code, const char* msg)
{
    PurchaseProtocol::record(aid, {{"current", current}});
    Ports::Store::openPurchaseFailDialog({{"can_not_buy", true}, {"code", code}, {"msg", msg}});
}

// The user id is part of the key, so accounts on one device keep separate indices: user 52 has
// "spinup_wheel_index52".
std::string wheelIndexKey()
{
    return "spinup_wheel_index" + std::to_string(User::getInstance().getUserID());
}

} // namespace

const Feature<PurchaseControl> purchaseFeature;

PurchaseControl::PurchaseControl()
    : Controller(ResetTurn::PurchaseControl),
      iap_(BillingPlugin::create(std::bind_front(&PurchaseControl::paymentCallback, this)))
{
    on(CHECK_NEW_PAY, &PurchaseControl::onCheckNewPay);
    on(NEW_PAY, [this](const Value& reply) { onNewPaySuccess(verification_.identify(reply), NEW_PAY); });
    on("payment_link_check", &PurchaseControl::onBonusCenterCheck);
    on("consume_chips", &PurchaseControl::onConsumeChips);
    on("login", [this](const Value& reply) {
        isPurchaseDisconnect_ = !reply.at("disconnections.store").empty();
        verification_.serve(User::getInstance().getUserID());
    });
    on("reconnect", [this](const Value&) { recoverHeld(OpenStyle::AtOnce); });
    onEvent(EVENTNAMES::NETWORK_STATE::CONNECTED, [this](const Value&) { verification_.onConnected(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { recoverHeld(OpenStyle::AtOnce); });
    for (const char* event : {EVENTNAMES::LOBBY::SET_READY, EVENTNAMES::STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
        onEvent(event, [this, isInLobby = event == EVENTNAMES::LOBBY::SET_READY](const Value&) {
            recoverHeld(isInLobby ? OpenStyle::Front : OpenStyle::AtOnce);
            // Takes one queued payment at a time; closing a success dialog brings the next.
            recoverPurchase();
        });
    Ports::Purchase::restorePurchase.provide(*this, &PurchaseControl::restorePurchase);
    // Without a store the handlers above still work, but everything below needs iap_.
    if (!iap_) return;

    on(iap_->verifyCommand(),
       [this](const Value& reply) { onNewPaySuccess(verification_.identify(reply), iap_->verifyCommand()); });
    if (Device::shared().isWinRT()) {
        on(GET_WINDOWS_TOKEN, [this](const Value& reply) {
            if (reply["windows_token"])
                iap_->initSDK({{"access_token", reply["windows_token"]}, {"user_id", "unused"}});
        });
        on(SEARCH_ALL_WINDOWS_PRODUCT_IDS, [this](const Value&) { queryPurchases(); });
    }
    // Comes last, so that the handlers above are in place before the store has anything to report.
    iap_->start();
}

void PurchaseControl::reset()
{
    resendCount_ = 0;
    recoveries_.clear();
    link_.restart();
}

// --- From the button to the availability check ---

void PurchaseControl::betterBuy(const BuyParams& params)
{
    // Checked before anything is cleared, so an unknown id leaves the stored state of an earlier
    // purchase alone. buy relies on this check and uses the item without testing it again.
    if (!STORE_ITEMS::find(params.item_id)) {
        logs::warn("there is no store item " + std::to_string(params.item_id));
        return fail({{"can_not_buy", true}, {"code", NoSuchItem}, {"msg", "item_not_exist"}});
    }
    if (!params.manual_reset) Ports::Purchase::resetSuccess();
    Ports::Purchase::batchActivateCheckItems(params.register_key);
    Ports::Purchase::registerDynamicFunctions(params.register_func);
    Ports::Purchase::registerExtraParams(params.extra_params);
    collectStyle_ = params.collectStoreStyle;
    link_.restart();
    // Drops what the last purchase left armed. A ticket function kept from it would make onAllowed
    // spend a ticket for the new item.
    disarm();
    if (Ports::Tickets::canUseForPayment(params.item_id, STORE_ITEMS::priceOf(params.item_id)))
        offerTicket(params);
    else
        offerPaymentLink(params);
}

void PurchaseControl::offerTicket(const BuyParams& params)
{
    auto payWithTicket = [this, params](const Value& consumeTicketFunc) {
        // Only stored here. The ticket is spent in onAllowed, after the server has agreed to the
        // purchase.
        consumeTicketFunc_ = consumeTicketFunc;
        buy(params, false);
        return Value();
    };
    PopupController::getInstance().popupDialogDirectly(
        "ticket_confirm_popup",
        {{"item_id", params.item_id},
         {"price", STORE_ITEMS::priceOf(params.item_id)},
         {"couponID", params.couponID},
         {"start_pay_func", callable([this, params] { offerPaymentLink(params); })},
         {"check_new_pay_func", Value::function(payWithTicket)}},
        [](const Value& hasChosen) {
            // Closing the dialog without a choice counts as a cancelled purchase, so listeners are
            // not left waiting.
            if (!hasChosen) EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_CANCELLED);
        });
}

void PurchaseControl::offerPaymentLink(const BuyParams& params)
{
    if (params.payment_link_coins == 0 || !Ports::BonusCenter::isShowBonusCenterDialog(params.item_id))
        return buy(params, false);
    // The link keeps this callback and may offer the dialog again with it. So params is captured
    // by value, and buy may run more than once for one tap.
    link_.openBonusCenterDialog({{"linkIconIdx", params.linkIconIdx},
                                 {"storeId", params.item_id},
                                 {"commodity_info", {{"TAG_BUY", params.commodity_info.TAG_BUY}}},
                                 {"payment_link_cash", params.payment_link_coins},
                                 {"resource_key", params.resource_key}},
                                [this, params](bool isOnTheWeb) { buy(params, isOnTheWeb); });
}

void PurchaseControl::buy(const BuyParams& params, bool isOnTheWeb)
{
    const std::string& tag = params.commodity_info.TAG_BUY;
    storeId_ = params.item_id;
    callback_ = params.callback;
    context_ = {tag.empty() ? Commodity_Config::STORE_COINS.TAG_BUY : tag, params.whereTag, params.optArgs};
    // The store's outcome arrives in a separate call, and paymentCallback takes the coupon from
    // there.
    verification_.setPendingCouponID(params.couponID);
    std::string productId = STORE_ITEMS::find(storeId_)->productId();
    int64_t idReadBack = ProductIds::remember(productId, storeId_, params.iconIdx);
    // The payment waits here until the check is answered. It is set for web orders too, so an
    // allowed reply without payment_link_info pays in the store.
    real_call_ = [this, params, idReadBack] { startPayment(params, idReadBack); };

    PurchaseAnalytics::trackBuyCallbackAnalytics(storeId_, productId, params.prizeType);
    Ports::Store::openPurchaseProgressDialog();
    Value request{{"item_id", storeId_}};
    if (isOnTheWeb) {
        request.set("payment_link_flag", 1);
        request.set("product_name", context_.buyTag);
        if (params.couponID) request.set("coupon_id", params.couponID);
    }
    auto unanswered = [this] { fail({{"can_not_buy", true}, {"msg", "can_not_buy"}}); };
    // The dialogs call buy without disarm, so an earlier check may still be waiting. Its answer
    // must not settle this purchase.
    check_.take().cancel();
    check_.send(CHECK_NEW_PAY, request, {[] {}, unanswered});
}

void PurchaseControl::disarm()
{
    check_.take().cancel();
    real_call_ = nullptr;
    consumeTicketFunc_ = {};
}

void PurchaseControl::fail(const Value& info)
{
    EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_FAILED);
    Ports::Store::openPurchaseFailDialog(info);
}

void PurchaseControl::onCheckNewPay(const Value& reply)
{
    if (!check_.waiting()) return; // a reply that comes twice must not charge twice
    check_.finish();
    Value code = reply["err_code"], held = reply.at("disconnections.store");
    // A missing code is let through as well, but onAllowed then goes straight to the stored
    // payment.
    if (!code.exists() || code == 0) return onAllowed(reply);

    if (code == PurchaseHeld && held.isTable()) {
        PurchaseProtocol::record(103, {{"current", "has_recover_data"}});
        Ports::Store::openPurchaseRecoveryDialog(held.deepCopy());
    } else if (code == PurchaseHeld) {
        // The purchase is held, but the reply has no data to show in a recovery dialog.
        refuseToBuy(104, "check_failed", code, "recover_failed");
    } else if (code == ItemExpired) {
        refuseToBuy(105, "item_transfer", code, "item_transfer");
    } else if (code == NoSuchItem) {
        refuseToBuy(106, "item_not_exist", code, "item_not_exist");
    } else if (code == NoWebOrder) {
        // The player may choose the store instead; that calls buy again, which sets anew what is
        // cleared below.
        link_.openBonusCenterPurchaseFailDialog();
    } else {
        refuseToBuy(104, "check_failed", code, "can_not_buy");
    }
    // Refusals of every code end here, so no payment stays armed for a later reply.
    // PURCHASE_RECOVERY is pushed for all of them, not just for held purchases.
    storeId_ = 0;
    disarm();
    EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_RECOVERY);
}

/// Only a reply with the code 0 allows tickets and the web.
void PurchaseControl::onAllowed(const Value& reply)
{
    PurchaseProtocol::record(102, {{"current", "check_newPay_success"}});
    if (reply["err_code"] == 0 && consumeTicketFunc_) {
        // The member is emptied before the call, so the same function cannot be run a second time.
        std::exchange(consumeTicketFunc_, {})();
    } else if (reply["err_code"] == 0 && !reply["payment_link_info"].empty()) {
        if (!link_.openPaymentPage(reply["payment_link_info"]))
            EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_FAILED);
    } else if (auto pay = std::exchange(real_call_, nullptr)) {
        pay();
    }
}

// --- The payment ---

void PurchaseControl::startPayment(const BuyParams& params, int64_t idReadBack)
{
    // On a Mac with a test key the server is asked directly. This stands before the iap_ check
    // because it needs no store.
    if (Device::shared().isMac() && !testPurchaseKey().empty()) {
        Value request{{"pid", params.item_id}, {"key", testPurchaseKey()}};
        if (params.couponID) request.set("coupon_id", params.couponID);
        return Socket::getInstance().send("test_new_pay", request);
    }
    if (!iap_) return fail({{"can_not_buy", true}, {"msg", "can_not_buy"}});
    // _storeId is filled only when the device read back another item: buying 12 and reading 7
    // records 7, while reading 12 leaves it empty.
    PurchaseProtocol::record(101, {{"current", "buy"},
                                   {"t", params.item_id},
                                   {"price", STORE_ITEMS::priceOf(params.item_id)},
                                   {"_storeId", idReadBack == params.item_id ? Value() : Value(idReadBack)}});
    iap_->buy(params.item_id, params.prefix);
}

void PurchaseControl::paymentCallback(BillingPlugin::Outcome ret, const std::string& msg,
                                      const Value& purchaseData)
{
    using namespace EVENTNAMES::PURCHASE;
    if (ret != BillingPlugin::Paid) {
        // No failure dialog is opened here; listeners learn the outcome from the event. Whatever
        // is neither cancelled nor deferred counts as failed.
        EventCenter::pushEvent(ret == BillingPlugin::Cancelled  ? PURCHASE_CANCELLED
                               : ret == BillingPlugin::Deferred ? PURCHASE_DEFERRED
                                                                : PURCHASE_FAILED);
        return;
    }
    // Stands in for a missing productId or orderId, so a purchase that is plain text and not a
    // table serves as both.
    std::string plainId = purchaseData.toText();
    verify({msg, purchaseData["productId"].text(plainId), purchaseData["orderId"].text(plainId),
            verification_.getPendingCouponID(), context_});
}

void PurchaseControl::verify(const PurchaseVerification::Payment& payment)
{
    // A payment that comes before the user is ready waits in the queue. If the login reported held
    // purchases, it is neither sent nor queued.
    if (User::getInstance().getIsReady()) {
        // buy never leaves the tag empty, so an empty one means that the context was not set by a
        // tap, and the time is left as it was.
        if (!payment.context.buyTag.empty())
            DataCenter::set("extra.finishbuytime", std::floor(Clock::wall()));
        verification_.send(payment, iap_ ? iap_->verifyCommand() : "");
    } else if (!isPurchaseDisconnect_) {
        verification_.enqueue(payment);
    }
    downloadSpinUpInfoRes(true);
}

void PurchaseControl::recoverPurchase()
{
    auto payment = verification_.dequeue();
    // An incomplete payment has already left the queue and is dropped.
    if (!payment || payment->msg.empty() || payment->productId.empty()) return;
    // A payment's own coupon becomes the pending one; without one, the payment takes over what is
    // pending. With coupon 0 and 31 pending, it is sent with 31.
    if (payment->couponID > 0) verification_.setPendingCouponID(payment->couponID);
    payment->couponID = verification_.getPendingCouponID();
    // Replaces the context of the last tap, so that the member matches the payment being verified.
    context_ = payment->context;
    verify(*payment);
}

void PurchaseControl::queryPurchases()
{
    if (iap_) iap_->queryPurchases();
}

void PurchaseControl::restorePurchase()
{
    if (iap_) iap_->restorePurchase();
}

void PurchaseControl::downloadSpinUpInfoRes(bool force)
{
    constexpr const char* kPackage = "store_plus";
    constexpr int kLeastLevel = 5;
    auto& downloads = DownloadController::getInstance();
    // Until the package versions are merged, neither the level nor `force` matters.
    if (!LoginControl::getInstance().isPackageVersionMerged())
        return downloads.forceEntranceDownload(DOWNLOAD_TYPE::SYSTEM, kPackage);
    // verify passes true, so a payer gets the package below level 5 too.
    bool isWanted = force || User::getInstance().getLevel() >= kLeastLevel;
    if (isWanted && downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, kPackage))
        downloads.download(DOWNLOAD_TYPE::SYSTEM, kPackage);
}

// --- Small services ---

std::string PurchaseControl::getLocalizationPrice(double price)
{
    return "$" + Value(price).toText();
}

void PurchaseControl::sendConsumeChips(const Value& fields)
{
    Socket::getInstance().send("consume_chips", fields);
}

void PurchaseControl::onConsumeChips(const Value& reply)
{
    User::getInstance().setChips(reply, true);
    // A dialog is closed by its own hide; another node that still exists is merely made invisible.
    if (auto dialog = std::dynamic_pointer_cast<CreatorNode>(chipsUseUI_.lock()))
        dialog->hide();
    else if (chipsUseUI_)
        chipsUseUI_->setVisible(false);
}

int64_t PurchaseControl::getCurrentWheelIndex()
{
    // The index is 1 until one has been stored for this user.
    return libMM::getIntegerForKey(wheelIndexKey(), 1);
}

void PurchaseControl::setCurrentWheelIndex(int64_t index)
{
    // The value is stored through a double, which holds whole numbers exactly up to 2^53.
    libMM::setIntegerForKey(wheelIndexKey(), static_cast<double>(index));
}
