#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"

class CreatorNode;

/// One of a holiday pass's three offers, as the dialogs that sell it need it.
class PassOffer {
public:
    enum Index { Pro = 1, Deluxe, Both };

    PassOffer(BasePassControl& ctl, Index index);

    /// The totals that are above 0, in the order in which they are shown. The dialogs differ in their
    /// order of the stamp packs.
    static Rewards rewardsOf(const PassTotals& totals, std::initializer_list<const char*> stampTiers);

    const Value& entry() const { return entry_; }
    /// False once a track that it holds is bought.
    bool isForSale() const;
    /// Of the offers of a single track.
    PassTrack track() const { return index_ == Pro ? PassTrack::Pro : PassTrack::Deluxe; }
    std::string priceText() const;
    /// Shows what comes on top of the pass in the slot's `smash_node` and, for coins, its label `more`,
    /// without the tokens that the offer of both tracks shows itself.
    void addBenefitsNode(Node& slot) const;
    /// Closes the dialog after the purchase, and at once when there is no item to buy.
    void onClickBtnBuy(CreatorNode& dialog) const;

private:
    BasePassControl& ctl_;
    Index index_;
    Value entry_, benefits_;
};
