/*
 * Creates the store's adverts for the deal, the popular pack and the free coins, found in
 * ClassRegistry by path. Each creator first decides whether it has something to show and returns
 * null if not; createStoreAdvert() then picks a layout by the slot's shape, fills it and scales it
 * to fit. The figures are read once, at creation, so an advert must be created again to show new
 * ones.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StorePack.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The advert for a slot of this {width, height}. `look` is in the name of its board. Null while the store's
/// package is missing.
std::shared_ptr<Node> createStoreAdvert(const Value& slot, const char* look, const char* heap,
                                        const char* title, const std::string& amount,
                                        const StorePack& pack = StorePack({}))
{
    auto width = static_cast<float>(slot["width"].number()),
         height = static_cast<float>(slot["height"].number());
    // For a height of 200 the limit is 560: a slot 600 wide is "wide", one of 560 or less is
    // "narrow".
    std::string shape = width > 2.8f * height ? "wide" : "narrow", layout = "store/ui/advert_" + shape;
    if (!CreatorUITools::getInstance().hasLayout(layout)) return nullptr;
    auto advert = CreatorUITools::getInstance().createUi(layout);
    advert->setName(std::string(look) + "_advert");
    auto& board = advert->need<Sprite>("board");
    board.setPicture("#store/textures/store/advert_" + shape + "_" + look + ".png");
    // The smaller ratio keeps the whole board inside the slot: a board of 800 x 200 in a slot of
    // 600 x 200 gets min(0.75, 1) = 0.75.
    advert->setScale(std::min(width / board.width(), height / board.height()));
    advert->need<Sprite>("heap.picture").setPicture(std::string("#store/textures/store/") + heap + ".png");
    advert->need<Label>("title").setText(title);
    advert->need<Label>("amount").setText(amount);
    // The gift advert passes no pack and relies on the empty default to read "FREE".
    advert->need<Label>("price.label").setText(pack.isOnSale() ? pack.priceText() : "FREE");
    pack.showBonus(advert->need("bonus"));
    return advert;
}

std::shared_ptr<Object> createDealAdvert(const Value& slot, const Once<>&)
{
    StorePack deal(StoreControl::info()["deal"]);
    return deal.isOnSale()
               ? createStoreAdvert(slot, "deal", "coins_5", "SPECIAL OFFER", deal.coinsText(), deal)
               : nullptr;
}

/// Shows the store's most popular pack.
std::shared_ptr<Object> createPackAdvert(const Value& slot, const Once<>&)
{
    for (const Value& record : StoreControl::info()["coin_packs"].list())
        if (StorePack pack(record); pack.mark() == "popular")
            return createStoreAdvert(slot, "store", "coins_3", "COIN STORE", pack.coinsText(), pack);
    return nullptr;
}

std::shared_ptr<Object> createGiftAdvert(const Value& slot, const Once<>&)
{
    // This is 0 until the gift is due, so the advert is absent while the player waits.
    double coins = StoreControl::getInstance().getFreeCoins();
    return coins > 0 ? createStoreAdvert(slot, "gift", "gift", "DAILY COINS", StorePack::formatCoins(coins))
                     : nullptr;
}

const ClassRegistry::Entry storeAdvertEntries[] = {{"Systems/Store/Adv/DealAdv", createDealAdvert},
                                                   {"Systems/Store/Adv/StoreAdv", createPackAdvert},
                                                   {"Systems/Store/Adv/GiftAdv", createGiftAdvert}};

} // namespace
