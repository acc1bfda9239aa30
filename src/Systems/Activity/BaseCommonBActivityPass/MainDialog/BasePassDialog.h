#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassCoinBox.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassHeader.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassLevelTrack.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassRankEntry.h"

/// The main dialog of every holiday pass. It opens with what the player saw last, and then plays the growth
/// since. It stays open when the pass's time runs out, and closes with the day.
///
/// `data.from` may be "sidebar" (no opening sound), "notify" (the sale follows) or "auto_pop".
class BasePassDialog : public ActivityBaseDialogCreator {
public:
    BasePassDialog(BasePassControl& ctl, const Value& data);

    void hide() override;

private:
    void dress();
    void initButtons();
    void addListener();
    void initData();
    void refreshActivateBtn();
    void refreshCollectAllBtn();
    void refreshRewards();
    void catchUp();
    void setAllBtnEnable(bool enable) { mask_btn.setVisible(!enable); }

    void slideShow();
    void slideUnlockPass(const Value& callback);
    void endUnlockSlide(const Value& callback);

    void launchCountDown() override {}
    void onShow() override;
    void onClose() override;
    void onExit() override;

    BasePassControl& pCtl;
    Value state_; // the pass's, in coins; kept when the pass ends
    PassProgress shown_;
    Node& mask_btn; // takes all touches but the close button's while something plays
    PassHeader header_;
    PassLevelTrack track_;
    PassCoinBox box_;
    PassRankEntry rank_;
};
