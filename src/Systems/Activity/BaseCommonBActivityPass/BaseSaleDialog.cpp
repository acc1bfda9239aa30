/*
 * Lays out the sale dialog from three offers, each of which fills its own slot. The two single
 * tracks keep their slots when they can't be bought and show a mark in place of the button, while
 * the bundle's slot disappears. A tap on a button goes to the offer, which handles the purchase
 * with this dialog at hand. The dialog closes when the day changes.
 */
#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassOffer.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Sells a holiday pass's pro track, its deluxe track, or both with extra tokens.
class BaseSaleDialog : public CreatorNode {
public:
    BaseSaleDialog(BasePassControl& pass, const Value&) : CreatorNode("holiday_pass/ui/sale"), ctl(pass)
    {
        dressOfferDialog(root(), ActivityLook::of(ctl.getActivityName()));
        initSale(root().need("pass1_node"), {ctl, PassOffer::Pro});
        initSale(root().need("pass2_node"), {ctl, PassOffer::Deluxe});
        initSpecialSale(root().need("pass3_node"), {ctl, PassOffer::Both});
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    void initSale(Node& slot, const PassOffer& offer)
    {
        // Without an entry the slot gets no rewards and no title, but it is still laid out.
        bool exists = offer.entry().isTable();
        Rewards rewards =
            exists ? PassOffer::rewardsOf(ctl.getTotals(offer.track()), {"3", "2", "4"}) : Rewards();
        // Up to six rewards stand in twos, making three lines at most. A seventh changes to
        // threes, so 7 rewards still take three lines: 3, 3 and 1.
        CommonRewardLayout::fill(
            slot.need("node_prize"), rewards,
            {.cell = {.size = 100, .icon_scale = 1.1f, .num_scale = 1.1f, .common_item_btn = true},
             .spacing = 0,
             .perLine = rewards.size() > 6 ? 3u : 2u,
             .maxWidth = 256});
        slot.need("title_node").setVisible(exists);
        // The fallback of 999 can be seen only if an entry exists without a value, since the title
        // is hidden when there is no entry.
        slot.need<Label>("title_node.lbl").setText("$" + Value(offer.entry()["value"].number(999)).toText());
        slot.need("payed").setVisible(!offer.isForSale());
        if (offer.isForSale()) addBuyButton(slot, offer, offer.priceText(), 2);
    }

    void initSpecialSale(Node& slot, const PassOffer& offer)
    {
        slot.setVisible(offer.isForSale());
        // The line takes the bundle's place, so exactly one of the two is visible.
        root().need("line").setVisible(!offer.isForSale());
        if (!offer.isForSale()) return;
        slot.need("token")
            .add(std::make_shared<Sprite>(
                ActivityLook::pictureOf(ActivityLook::of(ctl.getActivityName()).motif)))
            .setSize({60, 60});
        slot.need<Label>("lbl").setText(std::to_string(offer.entry()["buy_all_token"].integer()));
        addBuyButton(slot, offer, "BUY ALL " + offer.priceText(), 1);
        ActionTools::respirationNode(slot.need("best"));
    }

    void addBuyButton(Node& slot, const PassOffer& offer, const std::string& caption, double size)
    {
        // The handler copies the offer because the callers pass a temporary that is gone when the
        // constructor moves on. A captured reference would dangle by the time of the tap.
        UICommonButton::create(slot.need("btn_buy"),
                               {caption, [this, offer] { offer.onClickBtnBuy(*this); }, size});
        offer.addBenefitsNode(slot);
    }

    BasePassControl& ctl;
};

const PassPopup passSalePopup("_sale", PassPopup::construct<BaseSaleDialog>);

} // namespace
