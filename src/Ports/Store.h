#pragma once

#include "engine/core/Value.h"
#include "src/Ports/Port.h"

enum class OpenStyle;

/// The store and its offers.
namespace Ports::Store {

inline const Port<void()> openStore{};
/// The same, at its chip packs.
inline const Port<void()> openChipStore{};
inline const Port<void()> openDeals{};
/// From this level on, the store's packs hold more coins.
inline const Port<bool(int level)> isMulChangeLevel{};
/// Which everyday deal is offered; 0 for none.
inline const Port<int()> getDealState{};
inline const Port<bool()> isCrazyDeal{};
inline const Port<bool()> isFestivalDeal{};
inline const Port<bool()> isStampRushOffer{};
/// The activity id of the running festival offer; 0 for none.
inline const Port<int()> isFestivalAvaliable{};

/// Of the kind "ui", the path names a layout; else a class of the ClassRegistry.
struct DealAdvert {
    std::string path, kind;
};
inline const Port<DealAdvert()> getDealAdvPath{};

inline const Port<void(OpenStyle style, const Value& data, const Once<Value>& closed)> popupDealDialog{};
inline const Port<void(OpenStyle style, const Value& data, const Once<Value>& closed)>
    popupStarterPackDialog{};

/// Covers the screen while a purchase runs. It closes on each PURCHASE event, or after a time limit.
inline const Port<void()> openPurchaseProgressDialog{};
/// {can_not_buy, code, msg}
inline const Port<void(const Value& info)> openPurchaseFailDialog{};
/// For a purchase that the server still holds; its button calls PurchaseControl::collectHeld.
inline const Port<void(const Value& storeData)> openPurchaseRecoveryDialog{};
/// The web payment did not work. `payInStore` buys the same item in the platform's store.
inline const Port<void(const Value& data, const Once<>& payInStore)> openBonusCenterPurchaseFailDialog{};

} // namespace Ports::Store
