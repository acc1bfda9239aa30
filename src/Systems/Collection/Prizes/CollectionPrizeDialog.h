#pragma once

#include "src/Systems/Collection/Cards/CollectionRewardDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

/// Base of the dialogs that pay the coins of a completed set, a gift or the season's task. The popup's data
/// has the `prize`, and the layout a holder `btn_collect`. A dialog that ends without its collect drops the
/// prize, which credits it.
class CollectionPrizeDialog : public CollectionRewardDialog {
protected:
    CollectionPrizeDialog(std::string_view layout, const Value& params);

    /// The coins of the prize; `otherwise` when they have been credited already.
    double coinsOr(double otherwise) const;
    /// Writes the amount beside its picture, `label_coins` and `sprt_coin` of the node.
    static void showCoins(Node& item, double coins);
    /// COLLECT presses itself after ten seconds, and the back key presses it too. The coins fly from the
    /// node named "coins".
    void addCollectButton();
    /// The coins have landed.
    virtual void onCollected() { hide(); }

private:
    void onClickCollect();

    Prize prize_;
    bool collectFlag_ = false;
};
