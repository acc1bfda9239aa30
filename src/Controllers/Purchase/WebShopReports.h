#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

#include <vector>

/// Reports the revenue of purchases that were made in the web shop, outside the game, and confirms that to
/// the server. An item is {id, price, net amount}.
class WebShopReports : public Controller, public Single<WebShopReports> {
public:
    WebShopReports();

    void reset() override;

private:
    void onLoginWebShopAdjust(const Value& reply);
    void onWebShopAdjustNewFromInbox(const Value& items);
    void processWebShopAdjustQueue();

    std::vector<Value> queue_;
    bool isReporting_ = false; // a confirmation is awaited
};
