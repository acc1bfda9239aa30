#include "src/Systems/Store/PromotionControl.h"

#include "src/Common/Feature.h"
#include "src/Ports/Store.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StorePack.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kDealPopup = "deal_special_popup";

bool isOffered(const char* offer)
{
    return StorePack(StoreControl::info()[offer]).isOnSale();
}

void openInStyle(const char* key, int style, const Value& data, const Once<Value>& closed)
{
    auto& popups = PopupController::getInstance();
    if (style == PromotionControl::kAtOnce) return popups.popupDialogDirectly(key, data, closed);
    popups.addDialogToPopupTail(key, data, closed);
}

} // namespace

const Feature<PromotionControl> promotionFeature;

PromotionControl::PromotionControl()
{
    namespace Port = Ports::Store;
    Port::openDeals.provide(*this, &PromotionControl::openDeals);
    Port::popupDealDialog.provide(*this, &PromotionControl::popupDealDialog);
    Port::popupStarterPackDialog.provide(*this, &PromotionControl::popupStarterPackDialog);
    Port::getDealState.provide(*this, &PromotionControl::getDealState);
    Port::isCrazyDeal.provide(*this, &PromotionControl::isCrazyDeal);
    Port::isFestivalDeal.provide(*this, [] { return false; });
    Port::isStampRushOffer.provide(*this, [] { return false; });
    Port::isFestivalAvaliable.provide(*this, [] { return 0; });
    Port::getDealAdvPath.provide(*this, [] {
        return Port::DealAdvert{"Systems/Store/Adv/DealAdv", "module"};
    });
}

int PromotionControl::getDealState() const
{
    return isOffered("deal") ? 1 : 0;
}

/// Without a deal, the button leads to the store.
void PromotionControl::openDeals() const
{
    if (getDealState() == 0) return StoreControl::getInstance().openStore();
    if (!PopupController::getInstance().checkPopupListHasAct(kDealPopup))
        popupDealDialog(kAtOnce, {{"from", "header"}}, {});
}

void PromotionControl::popupDealDialog(int style, const Value& data, const Once<Value>& closed) const
{
    if (!isOffered("deal")) return closed({});
    openInStyle(kDealPopup, style, data, closed);
}

void PromotionControl::popupOOCDialog(int style, const Value& data, const Once<Value>& closed) const
{
    if (!isOffered("ooc")) return closed({});
    openInStyle("ooc_popup", style, data, closed);
}

void PromotionControl::popupStoreDialog(int style, const Value& data, const Once<Value>& closed) const
{
    openInStyle(StoreControl::kPopup, style, data, closed);
}
