#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

/// The store's offers: the everyday deal, and the pack for a player who is out of coins. This product has no
/// starter pack and no crazy, festival or stamp-rush deal.
///
/// The `style` kAtOnce opens a dialog at once; any other puts it at the tail of the popup queue. `closed` is
/// also called when there is nothing to offer.
class PromotionControl : public Controller, public Single<PromotionControl> {
public:
    static constexpr int kAtOnce = 1, kInTurn = 3;

    PromotionControl();

    void openDeals() const;
    void popupDealDialog(int style, const Value& data, const Once<Value>& closed) const;
    void popupOOCDialog(int style, const Value& data, const Once<Value>& closed) const;
    /// `closed` gets true when the player has collected the store's free coins.
    void popupStoreDialog(int style, const Value& data, const Once<Value>& closed) const;
    void popupStarterPackDialog(int, const Value&, const Once<Value>& closed) const { closed({}); }

    /// 1 while the everyday deal is on sale, else 0.
    int getDealState() const;
    bool isCrazyDeal() const { return false; }
    bool isCanBuyStarterPack() const { return false; }
    double getDoubleBoosterEndTs() const { return 0; }
};
