/*
 * Builds the store button in the album's header and keeps its token count and red point current.
 * One refresh method reads both from the stock; it runs once after building, on each tap and on
 * five collection events.
 */
#include "src/Systems/Collection/Header/AlbumShopEntry.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionEvents.h"
#include "src/Systems/Collection/CollectionPopups.h"
#include "src/Systems/Collection/CollectionStock.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/UI/RedPointTools.h"

void AlbumShopEntry::create(Node& holder)
{
    using namespace EVENTNAMES::COLLECTION;
    AlbumSkin::buildLayout("node_shop", holder);
    auto& entry = holder.attach(std::make_shared<AlbumShopEntry>());
    // The tap refreshes the entry before the dialog opens.
    AlbumHeaderTools::bindButton(holder.need<Button>("btn"), holder, Button::Feedback::Zoom, [&entry] {
        entry.updateShopNode();
        CollectionPopups::popupShopDialog(OpenStyle::AtOnce, {{"from", "collection_main"}});
    });
    holder.need<Button>("btn_rule").onClick([] {
        CollectionPopups::popupRuleDialog(OpenStyle::AtOnce, {{"index", 1}});
    });
    // The handlers ignore the event's value, since the refresh reads everything anew. They refer
    // to the entry, which is handed over with each registration.
    for (const char* event : {BUY_CARD_STORE_PRODUCT, OPEN_SHOP, UPDATE_MAIN, ON_GET_NEW_CARD, UNLOCK_SYSTEM})
        EventCenter::registerObjectEvent(
            event, [&entry](const Value&) { entry.updateShopNode(); }, entry);
    entry.updateShopNode();
}

void AlbumShopEntry::updateShopNode()
{
    node().need<Label>("label_progress").setText(FONTS::format(CollectionStock::getStoreTokenCount(), true));
    // A count of 0 stands for no red point.
    RedPointTools::updateCommonRedCount(
        node().need("red_point"), CollectionStock::canShowShopRedPoint() ? RedPointTools::kExclamation : 0);
}
