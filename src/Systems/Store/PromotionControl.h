#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"
#include "src/UI/Popup/PopupController.h"

/// The store's offers: the everyday deal, and the pack for a player who is out of coins. This product has no
/// starter pack and no crazy, festival or stamp-rush deal.
/// `closed` is also called when there is nothing to offer.
class PromotionControl : public Controller, public Single<PromotionControl> {
public:
    PromotionControl();

    void openDeals() const;
    void popupDealDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const;
    void popupOOCDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const;
    /// `closed` gets true when the player has collected the store's free coins.
    void popupStoreDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const;
    void popupStarterPackDialog(OpenStyle, const Value&, const Once<Value>& closed) const { closed({}); }

    /// 1 while the everyday deal is on sale, else 0.
    int getDealState() const;
    bool isCrazyDeal() const { return false; }
    bool isCanBuyStarterPack() const { return false; }
    double getDoubleBoosterEndTs() const { return 0; }
};
