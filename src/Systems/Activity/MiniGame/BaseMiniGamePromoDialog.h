#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/MiniGame/MiniGameDescriptor.h"

class CommonCountDownNode;
class MiniGameController;
class UICommonButton;

/// Announces a mini-game with its time left and its top prize, and leads into it. It is the promotion and the
/// page in the events center of every game whose package registers none of its own. The game's descriptor has
/// its `promo` configuration. A promotion that does more is a class of its own:
///
///     auto dialog = BaseMiniGamePromoDialog::create<YarnPromoDialog>(game, data);
class BaseMiniGamePromoDialog : public ActivityBaseDialogCreator {
public:
    template <class Dialog>
    static std::shared_ptr<Dialog> create(MiniGameController& game, const Value& data)
    {
        auto dialog = std::make_shared<Dialog>(game, data);
        dialog->initActDialog();
        return dialog;
    }
    BaseMiniGamePromoDialog(MiniGameController& game, const Value& data);

protected:
    /// The dialog is complete.
    virtual void onInitActDialog() {}
    /// The prize that each shown multiplier is applied to.
    virtual double getBaseRewardCoin(int chooseMulValue) const;
    virtual void onClickRedirectBtn();

    MiniGameController& ActCtrl;
    const MiniGameDescriptor::Promo& config;
    UICommonButton* Button_Redirect = nullptr;
    CommonCountDownNode* countDownNode = nullptr;

private:
    void initActDialog();
    void initCountDown();
    void initCommonMultiNode();
    /// The multipliers that the prize row shows in turn.
    std::vector<int> offeredAround(int chosen) const;
    void showCoins(double coins);

    Node& prizeRow_;
};
