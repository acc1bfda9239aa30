#pragma once

#include "src/Network/Controller.h"

/// A purchase that is paid on a web page. When the player comes back from the browser, the order is
/// cancelled; when the server answers that it has been paid, it is asked for until it is verified.
class PaymentLink : public Controller {
public:
    /// Starts the purchase: with true on the web, else in the platform's store.
    using Continuation = std::function<void(bool isOnTheWeb)>;

    PaymentLink();

    void openBonusCenterDialog(const Value& data, Continuation callback);
    /// Offers to pay in the store instead.
    void openBonusCenterPurchaseFailDialog();
    /// Opens the page of a reply's `payment_link_info`. False when it has no web address for this platform.
    bool openPaymentPage(const Value& info);

    /// A new purchase begins, or a new session.
    void restart();
    void onVerified();

private:
    void bonusCenterCheck();
    void sendBonusCenterCancel();
    void onBonusCenterCancel(const Value& reply);
    void bonusCenterPollingCheck();
    void sendBonusCenterCheck();
    void resetBonusCenter();

    bool openBonusCenterFlag_ = false; // the player has left for the page
    bool isVerified_ = false;
    bool isJumpFromWeb_ = false; // the player came back by the page's own link
    bool isWaitingForCancel_ = false;
    int pollCount_ = 0;
    Value bonusCenterData_;
    Continuation bonusCenterCallback_;
};
