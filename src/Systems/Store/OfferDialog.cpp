/*
 * Sells a single pack in a dialog that serves both the everyday deal and the out-of-coins refill.
 * An OfferKind chooses the data and the pictures, the constructor fills the layout from a
 * StorePack, and the buy button starts the purchase. The creators at the end bind the two kinds to
 * their popup keys and the deal to a page of the events center as well.
 */
#include "engine/draw/Sprite.h"
#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Purchase/Commodity.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StorePack.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

// The two names may differ: the refill reads the block "ooc" but shows "title_refill.png" and
// "heap_refill.png". The pointers own nothing, so pass string literals.
struct OfferKind {
    const char* block; // of `user.store_info`
    const char* look;  // in the names of its title and heap
};

/// Sells one pack: {from}.
class OfferDialog : public CreatorNode {
public:
    OfferDialog(const OfferKind& kind, const Value& data) : CreatorNode("store/ui/offer")
    {
        isPlayCommonMusicShow = false;
        StorePack pack(StoreControl::info()[kind.block]);
        std::string look = std::string(kind.look) + ".png";
        root().need<Sprite>("title").setPicture("store/nopack/title_" + look);
        root().need<Sprite>("heap.picture").setPicture("store/nopack/heap_" + look);
        ActionTools::respirationNode(root().need("bonus"));
        showContents(pack);

        // Runs on a later tap, so it takes the pack and the place by value. Without `from`, the
        // block's name is the place, such as "deal".
        auto buy = [self = Handle(*this), pack, where = data["from"].text(kind.block)] {
            pack.buy(Commodity_Config::DEAL, where, [self] {
                // The purchase may end after the dialog has gone, hence the handle.
                if (self) self->expire(); // the events center goes on with the next deal
            });
        };
        PurchaseBtn::sell(root().need("buy_node"), StoreControl::info()[kind.block], {.touchFunc = buy});
    }

protected:
    void onShow() override
    {
        // Inside the events center the music is left as it is.
        if (!isFromActivityCenter()) Jukebox::playMusic("deal_open", {.resPath = "store/sounds/"});
    }

private:
    void showContents(const StorePack& pack)
    {
        pack.showBonus(root().need("bonus"));
        pack.showUsualCoins(root().need<Label>("was"));
        auto& coins = root().need<Label>("coins_node.amount");
        std::string sum = pack.coinsText();
        Known::show(coins, !sum.empty(), sum, &root().need("coins_node.icon"));
        LabelTools::adaptForTwoElement(root().need("coins_node.icon"), coins, 530);

        Rewards extras = Rewards::described(pack.benefits());
        // Coins already have their own line above. The tip therefore fills the space of a pack
        // that brings nothing else.
        std::erase_if(extras, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
        root().need("tip").setVisible(extras.empty());
        CommonRewardLayout::fill(
            root().need("extras"), extras,
            {.cell = {.size = 140, .isPlus = true, .common_item_btn = true}, .spacing = 60, .maxWidth = 540});
    }
};

std::shared_ptr<CreatorNode> createDealDialog(const Value& data)
{
    return std::make_shared<OfferDialog>(OfferKind{"deal", "deal"}, data);
}

std::shared_ptr<CreatorNode> createRefillDialog(const Value& data)
{
    return std::make_shared<OfferDialog>(OfferKind{"ooc", "refill"}, data);
}

// Both need a creator, because the dialog's constructor takes a kind beside the data.
const Popup<OfferDialog> dealPopup("deal_special_popup", {"store"}, createDealDialog),
    refillPopup("ooc_popup", {"store"}, createRefillDialog);
// Ignores the data it is given and names the events center as the place of the purchase.
const ClassRegistry::Entry dealPage("Systems/Deal/ActivityCenterDeal", [](const Value&, const Once<>&) {
    return createDealDialog({{"from", "activity_center"}});
});

} // namespace
