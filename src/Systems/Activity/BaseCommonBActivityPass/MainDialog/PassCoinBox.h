#pragma once

#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassProgress.h"

/// The Bonus Bank below the last level of the pass's main dialog: a chest that a purchase unlocks, and a bar
/// of its coins.
class PassCoinBox {
public:
    /// `state` is the dialog's copy of the pass's state.
    PassCoinBox(Node& track, BasePassControl& ctl, const Value& state);

    void refreshBox(const PassProgress& shown);
    /// The last level has just been reached: the bar appears, and chest and text make room.
    void showFooter();
    /// Flies the coins of one level of the box into the chest.
    void createFlyLizi(const Node& from, Node& fly_node);

    bool isUnlocked() const { return is_unlock_box; }
    void playBoxUnlockAni();

private:
    void refreshBoxLbl();
    void showCoins(double coins);
    void chestAddProgress();

    BasePassControl& pCtl;
    const Value& state_;
    Node &box_node, &chest_node, &footer_node;
    Skeleton& zjm;
    bool is_unlock_box = false, isAtLastLevel_ = false;
    double piggy = 0;
};
