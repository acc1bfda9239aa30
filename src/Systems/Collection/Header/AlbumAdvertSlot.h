#pragma once

#include "src/Systems/Advantisement/AdReward.h"
#include "src/UI/Popup/CreatorNode.h"

/// The place in the album's header that the day's advert for a pack shares with the rush sale. While both are
/// on offer they take turns.
class AlbumAdvertSlot : public Object {
public:
    /// Builds into both nodes.
    AlbumAdvertSlot(CreatorNode& album, Node& adNode, Node& saleNode);

    /// Whether either button shows. The widgets beside them make room then.
    static bool isInUse();
    /// The sale runs, and has an offer left to buy.
    static bool checkCanPlayRushSale();

    void updateAd();
    /// Also decides which of the two buttons show.
    void updateRushSale();

private:
    void showAdAndSaleReqeat();
    void onClickAd();
    bool haveLookedAd();
    void collectAdCard(const AdReward& reward);

    CreatorNode& album_;
    Node &adNode_, &saleNode_;
    bool isAlternating_ = false, isRewardAwaited_ = false;
};
