#pragma once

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
    void hideActivitySideBar();

    /// Opens the dialog after a short delay; it leads the player out of the theme.
    void popupQuestCompleteDialog(const Once<>& next = {});
    /// The nodes that a user guide points at.
    Value getUserGuideNodes() const;

protected:
    EventMap getBaseEventMap() override;
    void onDestroy() override;

    // --- The chains; a theme may have its own ---
    virtual std::vector<Chain::Step> getSystemAutoPopList() { return entryChecks_.steps(); }
    virtual std::vector<Chain::Step> getPreActivityProcess() { return spinChecks_.beforeResult(); }
    virtual std::vector<Chain::Step> getSystemHandleProcess() { return spinChecks_.afterSpin(); }

private:
    void onSetHeader(const Value& data) { header_ = data["header"].object<ThemeHeader>(); }
    void onSetFooter(const Value& data) { footer_ = data["footer"].object<ThemeFooter>(); }

    // Entering.
    void onLoadingTheme();
    void onEnterTheme();
    void onAchievementUpdate();
    void onHandleSystemEnterTheme(const Value& data);
    void onInitReconnectView();
    void pushSystemEvent(const Value& callback);
    void pushSystemEnterTheme();
    void pushEnterThemeAnimations();
    void registerEnterThemeCallFunc(const Value& func) { entryChecks_.registerEnterThemeCallFunc(func); }
    Value themeFields() const;

    // A spin.
    void onStartSpin();
    void onSpinResult(const Value& reply);
    void onRecvCollectCoinsData(const Value& reply);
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
    bool needReportSpin_ = true;
    bool wasRefused_ = false; // by the server: the player has fewer coins than the client knew
};
