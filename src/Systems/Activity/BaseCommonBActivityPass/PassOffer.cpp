/*
 * Turns one entry of the controller's store info into what a sales dialog needs: rewards, price,
 * extra benefits and the purchase itself. The constructor picks the entry and its benefits once,
 * and the other methods read these two and ask the controller for the state of ownership. A
 * purchase that succeeds records the offer's index in the controller and then hides the dialog.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassOffer.h"

#include "engine/text/Label.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/UI/Popup/CreatorNode.h"

PassOffer::PassOffer(BasePassControl& ctl, Index index) : ctl_(ctl), index_(index)
{
    // The token count is changed below, so this works on a deep copy and leaves the controller's
    // store info as it is.
    Value offers = ctl.getLaborPassStoreInfo().deepCopy();
    int place = index;
    // The offers are keyed like Index, from 1. When there is a single offer, Deluxe is sold with
    // entry 1 instead of 2.
    entry_ = offers[index == Deluxe && offers.length() == 1 ? 1 : place];
    benefits_ = offers[place]["benefits"];
    std::string tokens = std::to_string(ctl.getActId()) + "_token";
    // With 500 tokens in the benefits and a `buy_all_token` of 300, the benefits keep 200.
    if (index == Both && benefits_.has(tokens))
        benefits_.set(tokens, benefits_[tokens].number() - entry_["buy_all_token"].number());
}

Rewards PassOffer::rewardsOf(const PassTotals& totals, std::initializer_list<const char*> stampTiers)
{
    using enum RewardKind;
    Rewards rewards{{Coins, totals.coins},
                    {Chips, totals.chips},
                    {CardPack, totals.card_1, "1"},
                    {CardPack, totals.card_2, "2"},
                    {WildCard, totals.wild_card}};
    // Tier "3" reads the total "stamp_3". A tier that PassTotals doesn't know yields 0 and is
    // dropped below.
    for (std::string tier : stampTiers) rewards.push_back({StampPack, totals.of("stamp_" + tier), tier});
    rewards.push_back({Token, totals.store, "holiday_store"});
    std::erase_if(rewards, [](const Reward& reward) { return reward.amount <= 0; });
    return rewards;
}

bool PassOffer::isForSale() const
{
    // track() answers Deluxe for Both as well, so the offer of both tracks must be decided without
    // it.
    return index_ == Both ? entry_.isTable() && !ctl_.getIsBuyPass() : !ctl_.ownsTrack(track());
}

std::string PassOffer::priceText() const
{
    // 1.99 stands in when the entry has no price.
    return PurchaseControl::getLocalizationPrice(entry_["price"].number(1.99));
}

void PassOffer::addBenefitsNode(Node& slot) const
{
    if (benefits_.empty()) return;
    slot.need("smash_node")
        .add(std::make_shared<BenefitsNode>(benefits_))
        .setScale(index_ == Both ? 0.9f : 0.7f);
    slot.need<Label>("more").setText(BenefitsNode::coinsLine(benefits_));
}

void PassOffer::onClickBtnBuy(CreatorNode& dialog) const
{
    if (tellIfPassHasEnded(ctl_) || !entry_["item_id"]) return dialog.hide();
    // The callback holds no pointer to this offer, just the index, the controller and a handle
    // that tells whether the dialog is still there. The controller must outlive the purchase.
    auto bought = [seller = Handle<CreatorNode>(dialog), &ctl = ctl_, index = index_](const Value&) {
        if (!seller) return;
        ctl.setCurBuyPass(index);
        seller->hide();
    };
    // The reward popup shows only what comes on top of the pass.
    const char* tip = index_ == Pro      ? "Your Pro Pass is active!"
                      : index_ == Deluxe ? "Your Deluxe Pass is active!"
                                         : "Both passes are active!";
    PurchaseControl::getInstance().betterBuy(
        {.item_id = entry_["item_id"].integer(),
         .callback = bought,
         .prizeType = ctl_.getActivityName(),
         .payment_link_coins = benefits_["payment_link_coins"].number(),
         .register_key = {"unlock_pass"},
         .extra_params = {{"tip", tip}, {"event", ctl_.getActivityName()}}});
}
