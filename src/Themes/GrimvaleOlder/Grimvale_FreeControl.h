#pragma once

#include "src/SlotGameTheme/OlderBase/ThemeBaseFreeControl.h"
#include "src/Themes/GrimvaleScenery/FreeSpinCounter.h"

namespace grimvale {

class Grimvale_MainControl;

/// The free games of Grimvale on the older base: finds them in the server's replies, shows their popups, and
/// counts their spins.
class Grimvale_FreeControl : public ThemeBaseFreeControl {
public:
    explicit Grimvale_FreeControl(Grimvale_MainControl& theme);

    void checkDealSpecialFreeData(const Value& data) override;
    void checkStopCtlSpecialFreeData(const Value& reply) override;
    bool needStartFreePop() const override { return needStartPop_; }
    bool checkIsWinNormalFree() const override { return isWinNormalFree_; }

    /// 1 to 5; 0 outside of free games.
    int getFreeType() const { return fgType_; }
    /// Some of their reels are wild in each spin.
    bool isWildReelFree() const { return freeGame_["wild_reels"].integer() > 0; }
    /// The server's record.
    const Value& getFreeGame() const { return freeGame_; }

    void onSpinStartFree();
    /// The counter above the reels comes in, with the next games' looks.
    void playFreeCounterAnimation();
    void hideFreeCounter() { counter_->setFreeSceneHideState(); }
    /// Shows the free games at once to a player who came back into them.
    void resetFreeNodeShow();
    void clearFreeFeatureData();
    void dealMusic_PlayFreeSpinLoopMusic() const;

private:
    void playStartFreeSpinDialog(ThemePopup popupData) override;
    void playMoreFreeSpinDialog(ThemePopup popupData) override;
    void playCollectFreeSpinDialog(ThemePopup popupData) override;
    void dealMusic_PlayFSEnterMusic() override;
    void dealMusic_PlayFSEnterClickMusic() override;
    void dealMusic_PlayFSMoreMusic() override;
    void dealMusic_PlayFSCollectClickMusic() override;

    void take(const Value& freeGame);
    void updateImageAndFontByFgType(bool prepareForEntrance);

    Grimvale_MainControl& theme_;
    Handle<FreeSpinCounter> counter_;
    int fgType_ = 0;
    Value freeGame_;
    bool needStartPop_ = false, isWinNormalFree_ = false;
};

} // namespace grimvale
