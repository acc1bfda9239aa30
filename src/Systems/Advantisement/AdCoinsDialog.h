#pragma once

#include "src/Systems/Advantisement/AdBaseCreatorNode.h"

/// A dialog that shows an amount of coins, pays it for one advert, and closes.
class AdCoinsDialog : public AdBaseCreatorNode {
protected:
    /// What differs between the dialogs' layouts. Nodes are named by their paths from the root.
    struct Look {
        const char* layout;
        const char *accHolder, *coinNode, *coinLabel;
        float tagY;
        int digits = 11; // a longer amount is written in thousands or millions
    };

    AdCoinsDialog(const Look& look, std::string dialogType, double coins);

    /// What the day's free-coins advert is worth to this player.
    static double normalPrizeCoins();

    /// Offers the advert. Once it was watched, the node `collecting` takes the place of both buttons.
    void offer(Button& watch, Button& close, Node& collecting, bool tellsDecline);
    /// Pays `reward`, after the booster's show when it was doubled.
    void flyCoins();

    void onShow() override;
    void haveLookedAd() override;
    void onGetRewardData() override { flyCoins(); }
    void onRewardFailed(bool) override { hide(); }

private:
    void decline();
    void layOutCoins();
    void collectCoins();

    Node& coinNode_;
    Label& coinLabel_;
    Handle<Node> watch_, close_, collecting_;
    bool tellsDecline_ = false;
};
