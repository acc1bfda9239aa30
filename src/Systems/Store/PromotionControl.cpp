/*
 * Answers what the store has on offer and opens the matching popups. The deal and the out-of-coins
 * pack are checked against the current store data right before they open; if the pack is not on
 * sale, `closed` is called at once with an empty value, so that whoever waits for it goes on. The
 * constructor offers most of this through Ports::Store.
 */
#include "src/Systems/Store/PromotionControl.h"

#include "src/Common/Feature.h"
#include "src/Ports/Store.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StorePack.h"

namespace {

constexpr const char* kDealPopup = "deal_special_popup";

// Builds the pack anew on every call, so the answer follows the latest `user.store_info`.
bool isOffered(const char* offer)
{
    return StorePack(StoreControl::info()[offer]).isOnSale();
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
    // Offers that do not exist here get constant answers, so their ports still have a provider.
    Port::isFestivalDeal.provide(*this, [] { return false; });
    Port::isStampRushOffer.provide(*this, [] { return false; });
    Port::isFestivalAvaliable.provide(*this, [] { return 0; });
    Port::getDealAdvPath.provide(*this, [] {
        // The path must equal the key that StoreAdvertNodes.cpp registers for the deal's advert.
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
    // A second tap does nothing while the deal is already in the popup list.
    if (!PopupController::getInstance().checkPopupListHasAct(kDealPopup))
        popupDealDialog(OpenStyle::AtOnce, {{"from", "header"}}, {});
}

void PromotionControl::popupDealDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const
{
    if (!isOffered("deal")) return closed({});
    PopupController::getInstance().open(style, kDealPopup, data, closed);
}

void PromotionControl::popupOOCDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const
{
    if (!isOffered("ooc")) return closed({});
    PopupController::getInstance().open(style, "ooc_popup", data, closed);
}

void PromotionControl::popupStoreDialog(OpenStyle style, const Value& data, const Once<Value>& closed) const
{
    // Opens without a sale check, unlike the two offers above.
    PopupController::getInstance().open(style, StoreControl::kPopup, data, closed);
}
