#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/SlotGameTheme/core/ThemeFooter.h"

/// Shows on the footer how a spin goes: its buttons, the count of free games, the win that counts up. And
/// opens the choice of auto spins when the spin button is held.
class SlotFooterManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    // --- For the modules of themes. They need the footer, which is set before the theme is entered. ---
    void setFooterBtnsEnable(bool enable);
    /// All buttons but the spin button.
    void lockThemeFooter() { footer_->enableOtherBtns(false); }
    void unlockThemeFooter() { footer_->enableOtherBtns(true); }
    /// Switches auto spin off until recoverAutoSpin(), which starts no spin by itself.
    void pauseAutoSpin();
    void recoverAutoSpin();
    /// Counts the footer's win up by `delta_win`. `totalBet` decides how grand that is (default: the bet).
    void startRollup(double delta_win, double current_win, const Value& callback,
                     std::optional<double> totalBet = {}, const Value& extend = {});
    void resetFooterWinCoins(double coins) { footer_->setWinCoins(coins); }
    void setFreeSpinLabel(int count, int sumCount, const std::string& customDisplay = "");

protected:
    EventMap getBaseEventMap() override;
    void onDestroy() override;

private:
    EventMap getFooterEventMap();
    void setFooter(const Value& data);
    void onEnterTheme();
    void onDisableThemeButtons() { setFooterBtnsEnable(false); }
    void onFinishEnterThemeNormal();
    void onInitReconnectView();

    void touchSpinBtnBegan();
    void endHold();
    void touchSpinCheckDealAutoSpin(const Value& data);
    void enableAuto(const Value& data);

    void onStartSpin();
    void onAllowFastStop() { footer_->setStopBtn(); }
    void onFastStop() { footer_->onFastStop(); }
    void onAllReelStop() { footer_->onAllReelStop(); }
    void onOutOfCoins() { setFooterBtnsEnable(true); } // auto spin may have left them switched off
    void onCopySpinBtnEvent();
    void onMainFinish();

    void onExitFreespinBoard() { footer_->exitFreeSpin(); }
    void onEnableFreeCollectState() { footer_->enterCollectFreeSpin(); }
    void updateFreeSpinNode();

    void updateFooterCoin() { resetFooterWinCoins(slotDataManager.getTotalWin()); }
    void onBaseRollup(const Value& data);
    void onRollToFooterAfterFree(const Value& data);
    void showMaxTipFirst();

    Handle<ThemeFooter> footer_;
    bool isLocked_ = false;
    bool isMaxTipDone_ = false; // the max-bet tip shows at most once a visit
};
