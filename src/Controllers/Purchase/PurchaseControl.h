#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Controllers/Purchase/BillingPlugin.h"
#include "src/Controllers/Purchase/Commodity.h"
#include "src/Controllers/Purchase/PaymentLink.h"
#include "src/Controllers/Purchase/PurchaseVerification.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/Ports/Purchase.h"
#include "src/UI/Popup/PopupController.h"

#include <set>

/// What a buy button says of the item that it sells.
struct BuyParams {
    int64_t item_id = 1;
    /// Gets the verification reply of a purchase that succeeded, once. The rewards follow.
    std::function<void(const Value& reply)> callback = {};
    Commodity commodity_info = Commodity_Config::STORE_COINS;
    std::string whereTag = {};       // where the purchase began
    std::string prizeType = "coins"; // for analytics
    double iconIdx = 1;
    int64_t couponID = 0;
    Value optArgs = {}; // further fields of the verification message
    std::string prefix = {};

    /// The bonus, in dollars, for paying on the web. With 0 the web is not offered.
    double payment_link_coins = 0;
    int linkIconIdx = 1;
    std::string resource_key = {};

    /// The checks that run after the reward popup, and the functions of those that are the caller's own.
    std::vector<std::string> register_key = {};
    std::map<std::string, Ports::Purchase::CheckFunc> register_func = {};
    /// {tip, event}: a line for the reward popup. With an event, it holds only while that can be played.
    Value extra_params = {};
    bool manual_reset = false;                       // keeps the checks that were registered before
    OpenStyle collectStoreStyle = OpenStyle::AtOnce; // of the reward popup
};

/// Every purchase for money goes through here: the availability check, the payment and its verification. What
/// was verified goes on to the purchase-success queue, which collects it.
class PurchaseControl : public Controller, public Single<PurchaseControl> {
public:
    PurchaseControl();

    void betterBuy(const BuyParams& params);
    /// Collects a purchase that the server has verified and still holds.
    void collectHeld(const Value& storeData) { collectHeld(storeData, OpenStyle::AtOnce); }
    /// "$4.99"
    static std::string getLocalizationPrice(double price);

    void paymentCallback(BillingPlugin::Outcome ret, const std::string& msg, const Value& purchaseData);
    /// Handles a verification reply that came as this command.
    void onNewPaySuccess(const Value& reply, std::string_view command);
    void queryPurchases();
    void restorePurchase();
    /// Sends the latest purchase that was reported before the player was ready.
    void recoverPurchase();

    /// The reply brings the new chips, and hides the node.
    void sendConsumeChips(const Value& fields);
    void setChipsUseUI(Node& ui) { chipsUseUI_ = Handle<Node>(ui); }

    static int64_t getCurrentWheelIndex();
    static void setCurrentWheelIndex(int64_t index);
    /// Fetches the package of the reward popup; without `force`, only from level 5 on.
    static void downloadSpinUpInfoRes(bool force);

    void reset() override;

private:
    void offerTicket(const BuyParams& params);
    void offerPaymentLink(const BuyParams& params);
    void buy(const BuyParams& params, bool isOnTheWeb);
    void startPayment(const BuyParams& params, int64_t idReadBack);
    void onCheckNewPay(const Value& reply);
    void onAllowed(const Value& reply);
    void disarm();
    void fail(const Value& info);
    void verify(const PurchaseVerification::Payment& payment);

    void onBonusCenterCheck(const Value& reply);
    void tellBlocks(const Value& reply);
    void onVerified(const Value& reply, bool isTicket);
    void onNotVerified(const Value& reply);
    void announce(const Value& reply, const Value& event, OpenStyle openStyle);
    void settle(const Value& reply);
    Value heldByServer() const;
    void recoverHeld(OpenStyle openStyle);
    void collectHeld(const Value& storeData, OpenStyle openStyle);
    void onConsumeChips(const Value& reply);

    std::shared_ptr<BillingPlugin> iap_; // null on builds without a store
    PurchaseVerification verification_;
    PaymentLink link_;

    // The purchase in progress. A later one replaces it.
    int64_t storeId_ = 0;
    std::function<void(const Value&)> callback_;
    PurchaseVerification::Context context_;
    OpenStyle collectStyle_ = OpenStyle::AtOnce;
    Pending<> check_{Unanswered::EndAtOnce};
    std::function<void()> real_call_;
    Value consumeTicketFunc_;

    int resendCount_ = 0;                   // replies "not verified yet" in a row
    bool isPurchaseDisconnect_ = false;     // the login brought a purchase that the server holds
    std::set<std::string> handledOrders_;   // verified in this run
    std::map<std::string, int> recoveries_; // attempts to collect a held order, since the login
    Value ownStoredReply_;                  // the latest that this client put under `disconnections.store`
    Handle<Node> chipsUseUI_;
};
