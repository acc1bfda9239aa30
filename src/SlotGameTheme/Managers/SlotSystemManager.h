#pragma once

#include "src/SlotGameTheme/Managers/PreResultSteps.h"
#include "src/SlotGameTheme/Managers/SpinChecks.h"
#include "src/SlotGameTheme/Managers/ThemeEntryChecks.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/SlotGameTheme/core/ThemeFooter.h"
#include "src/SlotGameTheme/core/ThemeHeader.h"

/// Connects a running theme with the rest of the game: hands on the server's replies, lets other features
/// show something at the entrance and around each spin, and leads to the offers when the coins run out.
///
/// Listeners of EVENTNAMES::THEME::ON_ENTER_THEME get it as `themeCtl`.
class SlotSystemManager : public BaseThemeModule {
public:
    explicit SlotSystemManager(BaseSlotControl& mainCtl);

    ThemeFooter* getFooter() const { return footer_.get(); }

    // --- Side bars. States: 1 shown, 0 hidden, -1 when there is none. ---
    static int getRaroDozuvSideBarState();
    static int getNewGameSideBarState();
    /// At events they come out with everything else that waits for the entrance to end.
    void showActivitySideBar(bool is_event);
    /// The same; no delay is needed in this framework.
    void delayShowActivitySideBar(bool is_event) { showActivitySideBar(is_event); }
    void hideActivitySideBar();
    /// While set, the side bars stay hidden, until showSideBarAfterRecover() is called outside free games.
    void setSideBarRecoverState(bool enable);
    void showSideBarAfterRecover();
    /// The state of the panel of event icons, as its controller keeps it.
    static int getActivitySideBarState();
    /// Whether events wait before they show at the entrance, and for how many seconds.
    virtual bool isNeedActivityDelay() const { return false; }
    virtual double getCActivityShowDelay() const { return 0.5; }

    // --- For features that hold `themeCtl` ---
    void setFooterBtnsEnable(bool enable);
    /// Copies `special` and `theme_multi` into the lobby's record of this theme.
    void refreshThemeSpecial(const Value& data);
    const Value& themeSpecialStatus() const { return themeSpecialStatus_; }
    /// The achievements of the latest spin that completed any, and of the collects since: `new_ach`,
    /// `new_theme_ach`.
    const Value& needShowAchFinish() const { return needShowAchFinish_; }
    /// What made the latest rating prompt due: -1 for a spin, else the `type` of the collect.
    int popRateUsType() const { return popRateUsType_; }
    /// The footer's drawer opens, starts to close, has closed. A theme's own bridge overrides them.
    virtual void onFooterBoardOpen() {}
    virtual void onFooterBoardStartClose() {}
    virtual void onFooterBoardClosed() {}

    /// Opens the dialog after a short delay; it leads the player out of the theme.
    void popupQuestCompleteDialog(const Once<>& next = {});
    /// The nodes that a user guide points at.
    virtual Value getUserGuideNodes() const;

protected:
    EventMap getBaseEventMap() override;
    void onDestroy() override;

    virtual void pushSystemEnterTheme();
    virtual void pushEnterThemeAnimations();
    /// Has the entrance's animations follow its held-back event, once a resumed feature is over.
    void holdEnterThemeAnimations() { areAnimationsHeldBack_ = true; }
    /// For a check after a spin whose popup must end auto spin. Acts once in each chain.
    void triggerFunc();

    // --- The chains; a theme may have its own ---
    virtual std::vector<Chain::Step> getSystemAutoPopList() { return entryChecks_.steps(); }
    virtual std::vector<Chain::Step> getPreActivityProcess() { return preResultSteps(getMainCtl()); }
    virtual std::vector<Chain::Step> getSystemHandleProcess() { return spinChecks_.afterSpin(); }

private:
    void onSetHeader(const Value& data) { header_ = data["header"].object<ThemeHeader>(); }
    void onSetFooter(const Value& data) { footer_ = data["footer"].object<ThemeFooter>(); }

    // Entering.
    void onLoadingTheme();
    void onEnterTheme(const Value& data);
    void onAchievementUpdate();
    void onHandleSystemEnterTheme(const Value& data);
    void onInitReconnectView() { setSideBarRecoverState(true); }
    void pushSystemEvent(const Value& callback);
    void flushPendingEnterThemeEvents();
    void registerEnterThemeCallFunc(const Value& func) { entryChecks_.registerEnterThemeCallFunc(func); }
    Value themeFields() const;

    // A spin.
    void onStartSpin();
    void onSpinResult(const Value& reply);
    void onRecvCollectCoinsData(const Value& reply);
    void noteAchievements(const Value& reply);
    void onAllReelStop();
    void onPreActivityProcessStart(const Value& data);
    void onPostActivityProcessStart(const Value& data);
    void endPostActivityProcess(const Value& callback);
    Value spinFields() const;
    void onMainFinish();
    void checkPopupAdTips();
    void onSpinRefused();
    void onOutOfCoins();
    void reportFirstSpin();

    void onBetChange(const Value& data);
    void onPopupQuestCompleteDialog() { popupQuestCompleteDialog(); }

    ThemeEntryChecks entryChecks_;
    SpinChecks spinChecks_;
    Chain chain_; // at most one runs at a time
    Handle<ThemeHeader> header_;
    Handle<ThemeFooter> footer_;
    bool isSideBarHeldBack_ = false;  // until the resumed feature is over
    bool isEntranceHeldBack_ = false; // likewise the event that the player has entered
    bool areAnimationsHeldBack_ = false, canTrigger_ = false;
    Value themeSpecialStatus_, needShowAchFinish_ = Value::table();
    int popRateUsType_ = -1;
    bool needReportSpin_ = true;
};
