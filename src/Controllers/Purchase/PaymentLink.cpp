/*
 * Takes a purchase through a web page and settles it when the player is back.
 * openBonusCenterDialog keeps the item's data and callback, and openPaymentPage sets a flag once
 * the browser has opened. bonusCenterCheck uses up that flag and repeats the cancel command until
 * an answer comes. The answer either starts a limited series of checks for a paid order, or
 * reports a failure and may offer the choice again. restart and onVerified stop both timers.
 */
#include "src/Controllers/Purchase/PaymentLink.h"

#include "engine/core/Asked.h"
#include "engine/core/Log.h"
#include "platform/Device.h"
#include "src/Common/Links.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Network/Socket.h"
#include "src/Ports/BonusCenter.h"
#include "src/Ports/DeepLink.h"
#include "src/Ports/Purchase.h"
#include "src/Ports/Store.h"

namespace {

// The commands are also the keys of their timers, which end with the scene.
constexpr const char* kLinkCancel = "payment_link_cancel";
constexpr const char* kLinkCheck = "payment_link_check";
constexpr double kCancelInterval = 1, BONUS_CENTER_POLL_INTERVAL = 2; // seconds
// The first check goes out at once and the fifteenth about 28 seconds later, after 14 intervals of
// 2 seconds.
constexpr int BONUS_CENTER_MAX_POLL_COUNT = 15;

} // namespace

PaymentLink::PaymentLink()
{
    on(kLinkCancel, &PaymentLink::onBonusCenterCancel);
    Ports::Purchase::getOpenBonusCenterFlag.provide(*this, [this] { return openBonusCenterFlag_; });
    Ports::Purchase::bonusCenterCheck.provide(*this, &PaymentLink::bonusCenterCheck);
}

void PaymentLink::openBonusCenterDialog(const Value& data, Continuation callback)
{
    bonusCenterData_ = data;
    bonusCenterCallback_ = std::move(callback);
    Ports::BonusCenter::openBonusCenterDialog(
        data,
        {bonusCenterCallback_, [] { EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_CANCELLED); }});
}

void PaymentLink::openBonusCenterPurchaseFailDialog()
{
    // The callback is copied, so a later purchase that replaces the member does not change what
    // this dialog buys.
    Ports::Store::openBonusCenterPurchaseFailDialog(bonusCenterData_, [buy = bonusCenterCallback_] {
        if (buy) buy(false);
    });
}

bool PaymentLink::openPaymentPage(const Value& info)
{
    const Device& device = Device::shared();
    std::string address = device.isIOS()               ? info["checkoutUrl"].text()
                          : device.isAndroidPlatform() ? info["bi_url"].text()
                                                       : "";
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        logs::warn("a payment link without a web address is not opened");
        return false;
    }
    TimerCallFunc::unscheduleFunc(kLinkCheck);
    // The flag follows the result of openUrl: if the browser does not open, no cancel is sent
    // later.
    openBonusCenterFlag_ = Links::openUrl(address);
    return openBonusCenterFlag_;
}

void PaymentLink::restart()
{
    isVerified_ = openBonusCenterFlag_ = false;
    resetBonusCenter();
}

void PaymentLink::onVerified()
{
    isVerified_ = true;
    openBonusCenterFlag_ = false;
    resetBonusCenter();
}

void PaymentLink::resetBonusCenter()
{
    TimerCallFunc::unscheduleFunc(kLinkCancel);
    TimerCallFunc::unscheduleFunc(kLinkCheck);
    isWaitingForCancel_ = isJumpFromWeb_ = false;
}

// --- Back from the browser ---

void PaymentLink::bonusCenterCheck()
{
    // Clearing the flag while reading it lets one trip to the page start only one cancellation.
    if (!std::exchange(openBonusCenterFlag_, false) || isVerified_) return;
    isJumpFromWeb_ = Ports::DeepLink::takePaymentLink();
    isWaitingForCancel_ = true;
    sendBonusCenterCancel();
}

void PaymentLink::sendBonusCenterCancel()
{
    if (!isWaitingForCancel_) return;
    Socket::getInstance().send(kLinkCancel);
    TimerCallFunc::addCallFunc([this] { sendBonusCenterCancel(); }, kCancelInterval, {}, kLinkCancel);
}

void PaymentLink::onBonusCenterCancel(const Value& reply)
{
    constexpr int kPaid = 4;
    // The command is repeated, so several answers may arrive; the first ends the wait and the rest
    // stop here.
    if (!isWaitingForCancel_) return;
    // Read before the reset below, which clears it.
    bool isJumpFromWeb = isJumpFromWeb_;
    resetBonusCenter();
    // Code 4 counts as paid only if the reply does not also say that the order was cancelled.
    if (reply["isOrderCancelled"] != 1 && reply["err_code"] == kPaid) return bonusCenterPollingCheck();

    EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_FAILED);
    if (reply["isOrderCancelled"] != 1 || !bonusCenterCallback_) return;
    Asked asked(true); // the player comes back from the page that he has opened
    if (isJumpFromWeb)
        openBonusCenterPurchaseFailDialog();
    else
        openBonusCenterDialog(bonusCenterData_, bonusCenterCallback_);
}

void PaymentLink::bonusCenterPollingCheck()
{
    pollCount_ = 0;
    sendBonusCenterCheck();
}

/// After the last check the server keeps the purchase, and the next login collects it.
void PaymentLink::sendBonusCenterCheck()
{
    if (++pollCount_ > BONUS_CENTER_MAX_POLL_COUNT) return;
    Socket::getInstance().send(kLinkCheck);
    TimerCallFunc::addCallFunc([this] { sendBonusCenterCheck(); }, BONUS_CENTER_POLL_INTERVAL, {},
                               kLinkCheck);
}
