#include "src/Common/ClassRegistry.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Explains how cards are exchanged with friends: before the first one is sent, and in the events center.
class CollectionExchangeOffer : public CreatorNode {
public:
    CollectionExchangeOffer() : CreatorNode("collection/ui/collection_exchange_offer")
    {
        UICommonButton::create(root().need("ok_node"), {"GOT IT", [this] { hide(); }});
        ActionTools::floatingBreathNode(root().need("motif"));
    }
};

const Popup<CollectionExchangeOffer> exchangeOfferPopup("collection_exchange_offer", {"collection"});
const auto exchangeOfferPage =
    ClassRegistry::entryOf<CollectionExchangeOffer>("Systems/Collection/Offer/ExchangeActivityCenterDialog");

} // namespace
