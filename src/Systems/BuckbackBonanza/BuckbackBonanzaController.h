#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

#include <vector>

/// The web store's cashback: a tenth of a day's highest payment there comes back as bucks, in the inbox of
/// the next day. The server switches it on; its figures lie in `user.buckback`. Prices are in dollars.
class BuckbackBonanzaController : public Controller, public Single<BuckbackBonanzaController> {
public:
    static constexpr const char* EVENT_DATA_UPDATED = "buckback_bonanza_data_updated";
    static constexpr const char* MAIN_DIALOG = "buckback_bonanza_main";
    static constexpr const char* RULES_DIALOG = "buckback_bonanza_rules";
    /// Of its package, and of its icon in the sidebar.
    static constexpr const char* kKey = "buckback_bonanza";

    /// A product that the promotion recommends.
    struct Tier {
        double pid, price, web_benefit, base_buck, bucks_back;
    };

    BuckbackBonanzaController();

    bool isAvailable() const;
    /// An empty table while there is no block.
    Value getActData() const;

    /// In the server's order; the last is the top tier.
    std::vector<Tier> getRecommendList() const;
    /// The tiers from the deal's price, or today's highest payment, upwards; at least the top tier.
    std::vector<Tier> getRecommendCarouselList() const;
    bool isHighestTierReached() const;
    /// The price of the deal that the promotion points at; 0 for none.
    double getDealAnchorPrice() const;

    static double calcBucksBackByPrice(double price);
    double getMaxWebShopPay() const;
    double getTodayMaxWebShopPay() const;
    double getTomorrowInboxBuckback() const;
    /// When the player's next day begins, in seconds of the server clock.
    double getNextCrossDayTs() const;

    void openMainDialog(const Value& data = {}, Once<Value> callback = {});
    void openRulesDialog(const Value& data = {}, Once<Value> callback = {});
    /// Opens the web store, which cannot be told a product.
    void openWebWithPid(double pid, const std::string& from = kKey);

private:
    void _refreshFromRemoteData(const Value& reply);
    double anchorPrice() const;
};
