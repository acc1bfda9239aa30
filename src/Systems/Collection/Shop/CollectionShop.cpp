/*
 * Builds the shelves once, in the constructor, from the rows of the store data; later events
 * refresh the purse and the items without reading the rows again. An item calls back with the
 * number to buy, buy() adds the item's place and sends the request, and the reward then flies out
 * of that same item. One purchase runs at a time, from the click until its flight has ended.
 */
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Shop/CollectionShopItem.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The point store, in which the points of duplicates buy rewards.
class CollectionShop : public CreatorNode {
public:
    CollectionShop() : CreatorNode("collection/ui/collection_shop")
    {
        fillShelves();
        refresh();
        for (const char* event :
             {EVENTNAMES::COLLECTION::BUY_CARD_STORE_PRODUCT, EVENTNAMES::COLLECTION::UNLOCK_SYSTEM})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { refresh(); }, *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    void onShow() override
    {
        CollectionStock::markShopOpened();
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::OPEN_SHOP);
    }

    /// Two shelves; more rows than six are drawn smaller.
    void fillShelves()
    {
        constexpr Vec2 kSpacing{214, 414};
        Value rows = CollectionStock::getStoreData();
        // The half is rounded up, so an odd row goes to the upper shelf: 7 rows give 4 per shelf
        // and a scale of 0.75. With 6 rows or fewer it stays at 3 and full size.
        int perShelf = std::max(3, static_cast<int>(rows.length() + 1) / 2);
        Node& shelves = root().need("items");
        shelves.setScale(3.0f / static_cast<float>(perShelf));
        for (const Value& row : rows.list()) {
            int place = static_cast<int>(items_.size());
            auto& item = shelves.add(
                std::make_shared<CollectionShopItem>(row, [this, place](int num) { buy(place, num); }));
            item.setName("item_" + std::to_string(place + 1));
            // Centres a full shelf on x = 0. With 3 per shelf, place 4 is column 1 of the second
            // shelf and lands at (0, -207).
            item.setPosition(
                kSpacing.x * (static_cast<float>(place % perShelf) - static_cast<float>(perShelf - 1) / 2),
                kSpacing.y * (0.5f - static_cast<float>(place / perShelf)));
            items_.push_back(&item);
        }
    }

    void refresh()
    {
        root()
            .need<Label>("purse.label_points")
            .setText(FONTS::format(CollectionStock::getStoreTokenCount(), true));
        for (CollectionShopItem* item : items_) item->refresh();
    }

    void buy(int place, int num)
    {
        // The order matters: a shop that is hiding returns before the flag is set, and a second
        // click finds the flag already set.
        if (isHiding() || std::exchange(isBuying_, true)) return;
        // The reply can come after the shop is gone, so the callbacks check this handle and do not
        // capture the shop itself.
        Handle<CollectionShop> shop(*this);
        auto ended = [shop] {
            if (shop) shop->isBuying_ = false;
        };
        CollectionControl::getInstance().sendBuyCardStoreProduct(
            place + 1, num,
            {[shop, place, ended](const Prize& prize) {
                 // ended() has to run on this path too, or a refused purchase would leave the shop
                 // unable to buy.
                 if (!shop || prize.isRefused()) return ended();
                 prize.flyFrom(shop->items_[place]->prizeNode(), {ended, ended},
                               {.chain = {.from = "collection_shop"}});
             },
             ended});
    }

    // Not owned: the shelves node holds them. The index is the place that buy() gets.
    std::vector<CollectionShopItem*> items_;
    bool isBuying_ = false; // until the reward has been shown
};

const Popup<CollectionShop> collectionShopPopup("CollectionShop", {"collection"});

} // namespace
