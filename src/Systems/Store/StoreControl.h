#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The store's page with its daily free coins, and the dialogs that accompany every purchase.
///
/// What is on sale is the server's `user.store_info`. A pack there is {item_id, price, benefits}; `benefits`
/// is a reward descriptor, whose `cash` grows into more coins with the player's level.
class StoreControl : public Controller, public Single<StoreControl> {
public:
    static constexpr const char* kPopup = "store_main_popup";
    /// The page's `index`: the shelf that it opens at.
    enum Shelf { Coins = 1, Chips = 2 };

    StoreControl();

    static Value info();
    void openStore(Shelf shelf = Coins) const;

    /// Today's free coins; 0 once they are collected.
    double getFreeCoins() const;
    /// The same, also while the next ones are still to come.
    double getDailyCoins() const;
    double secondsToFreeCoins() const;
    void collectFreeCoins(Once<Prize> answered) { freeCoins_.send({}, std::move(answered)); }

    /// The size of the heap of coins that stands for a price in dollars, 1 to 6.
    static int getIconIdx(double price);
    /// This product has no weekly ranks, which -1 says.
    int getWeeklyRankState() const { return -1; }
    /// Whether the packs hold more coins from this level on.
    bool isMulChangeLevel(int level) const;

    /// Covers the screen until the purchase has ended in any way, or has been silent for too long.
    void openPurchaseProgressDialog();
    /// {can_not_buy, code, msg}
    void openPurchaseFailDialog(const Value& info);
    /// The purchase that the server still holds is collected when the dialog closes.
    void openPurchaseRecoveryDialog(const Value& storeData);
    /// `payInStore` is dropped when the player declines.
    void openBonusCenterPurchaseFailDialog(const Value& data, const Once<>& payInStore);

private:
    void closePurchaseProgressDialog();
    void openNotice(const char* key, const Value& data, Once<Value> closed = {});
    void keepFreeCoins(const Value& reply);

    Claim freeCoins_{*this, "collect_store_free_coins", [this](const Value& reply) { keepFreeCoins(reply); }};
};
