#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

class MiniGameController;

/// Announces a mini-game with its time left and its top prize, and leads into it. It is the promotion and the
/// page in the events center of every game whose package registers none of its own.
class BaseMiniGamePromoDialog : public ActivityBaseDialogCreator {
public:
    BaseMiniGamePromoDialog(MiniGameController& game, const Value& data);

private:
    void initCommonMultiNode();
    /// The multipliers that the prize row shows in turn.
    std::vector<int> offeredAround(int chosen) const;
    /// The prize that each shown multiplier is applied to.
    double getBaseRewardCoin(int chooseMulValue) const;
    void showCoins(double coins);
    void onClickRedirectBtn();

    MiniGameController& ActCtrl;
    Node& prizeRow_;
};
