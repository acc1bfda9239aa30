#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Chain.h"
#include "src/Ports/Purchase.h"
#include "src/Systems/CommonRewards/Claim.h"
#include "src/UI/Popup/PopupController.h"

#include <deque>

/// Collects verified purchases, one after the other: it asks for the rewards, shows them in one popup, and
/// then runs the checks that the buyer has asked for.
class PurchaseSuccessController : public Controller, public Single<PurchaseSuccessController> {
public:
    using CheckFunc = Ports::Purchase::CheckFunc;

    PurchaseSuccessController();

    // What follows the next purchase. The check "unlock_pass" needs no function.
    void batchActivateCheckItems(const std::vector<std::string>& keys);
    void registerDynamicFunctions(const std::map<std::string, CheckFunc>& functions);
    void registerExtraParams(const Value& params);
    /// Forgets all three. A purchase that is being shown goes on.
    void reset() override { next_ = {}; }

    void handlePurchaseSuccess(const Value& reply, OpenStyle openStyle);
    bool isProcessing() const { return !purchases_.empty(); }
    /// Called when no purchase is being processed, which may be at once.
    void registerCallback(const Once<>& done);

private:
    struct Checks {
        std::vector<std::string> keys;
        std::map<std::string, CheckFunc> functions;
        Value extraParams;
    };
    struct Purchase {
        Value reply;
        OpenStyle openStyle;
        Checks checks;
    };

    void add(Purchase purchase);
    void collect();
    void onCollected(const Value& reply);
    void show(const Prize& prize);
    void finish();

    Checks next_;
    std::deque<Purchase> purchases_; // the first is being processed
    std::vector<Once<>> callbacks_;
    Chain chain_;
    Claim collect_{*this, "collect_store", [this](const Value& reply) { onCollected(reply); }};
};
