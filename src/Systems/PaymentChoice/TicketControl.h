#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Bucks, the tickets that pay for purchases in place of money. They are sold in the web shop.
class TicketControl : public Controller, public Single<TicketControl> {
public:
    TicketControl();

    static double getBucks();
    static bool canUseForPayment(int64_t storeId, double price);
    /// Pays for an item that the server has just allowed.
    void consume(const Value& storeId, const Value& couponId);
    void openWebShopWeb(const std::string& from);

private:
    void onConsumed(const Value& reply, bool isRefused);

    Pending<> consume_;
    bool isInWebShop_ = false;
};
