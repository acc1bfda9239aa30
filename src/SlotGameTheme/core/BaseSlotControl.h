#pragma once

#include "src/Common/Once.h"
#include "src/Common/RunningTheme.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotModuleManager.h"
#include "src/SlotGameTheme/core/ThemeFooter.h"
#include "src/SlotGameTheme/core/ThemeHeader.h"

/// The controller of a visit to a slot theme, and the base of each theme's own. The rest of the game talks to
/// the theme through it; inside, it talks over the theme's bus, on which the modules do the work.
///
/// The play scene calls in this order: onLoading(), setHeader(), setFooter(), onEnter(), and at last
/// onExit().
class BaseSlotControl : public Object, public RunningTheme {
public:
    BaseSlotControl(int themeid, PlayScene& scene, const SlotTheme& theme);

    // --- A visit ---
    /// Shows the loading view; `loaded` is called when all that the theme needs is there.
    void onLoading(Once<> loaded);
    /// Enters with the server's reply. Ignored while the theme is already being entered.
    void onEnter(const Value& data);
    /// Leaves the theme for the lobby. Safe to call at any time.
    void onExit();
    /// Called when another scene has already replaced the theme's.
    void onSceneGone();
    bool isLeft() const { return isLeft_; }
    void setHeader(Handle<ThemeHeader> header);
    void setFooter(Handle<ThemeFooter> footer);
    ThemeHeader* getHeader() const { return header_.get(); }
    ThemeFooter* getFooter() const { return footer_.get(); }
    PlayScene* getCurScene() const { return curScene_.get(); }
    SlotEventManager& getEventManager() const { return *eventManager_; }
    SlotModuleManager& getModuleManager() const { return *moduleManager_; }
    /// Null when there is none, and once the theme was left.
    BaseThemeModule* getThemeModule(std::string_view key) const;

    // --- What the footer's buttons do ---
    void touchSpinBtnBegan() { tell(SlotCommonEvents::TOUCH_SPIN_BTN_BEGAN); }
    void touchSpinBtnEnded() { tell(SlotCommonEvents::TOUCH_SPIN_BTN_ENDED); }
    void touchSpinBtnCanceled() { tell(SlotCommonEvents::TOUCH_SPIN_BTN_CANCELED); }
    /// Ends auto spin. Returns whether it was on.
    bool touchSpinCheckDealAutoSpin();
    /// Switches auto spin. Enabling starts a spin, unless auto spin is only resuming (`recover`).
    void enableAuto(bool enable, bool recover = false);
    void changeToMaxBet() { tell(SlotCommonEvents::CHANGE_BET_MAX); }
    void changeToUpBet() { tell(SlotCommonEvents::CHANGE_BET_UP); }
    void changeToDownBet() { tell(SlotCommonEvents::CHANGE_BET_DOWN); }
    void setCurBet(double bet) { tell(SlotCommonEvents::SET_CUR_BET, {{"bet", bet}}); }
    void updateBetList(const Value& data, bool silent = false);
    void refreshBetList();

    // --- Queries. SlotDataManager has more. ---
    int getThemeId() const override { return data_.getThemeId(); }
    bool isZRVThemeGame() const { return data_.isZRVThemeGame(); }
    double getCurBet() const { return data_.getCurBet(); }
    const SlotBets::List& getBetList() const { return data_.getNowBetList(); }
    double getMaxBet() const { return data_.getMaxBet(); }
    bool isAutoSpin() const override { return data_.isAutoSpin(); }
    /// The reels roll by themselves, so that somebody may watch for long without touching anything.
    bool isWatched() const;
    bool isSpinOrFeatureState() const override { return data_.isSpinOrFeatureState(); }
    bool isInFG() const { return data_.getFreeGameState(); }
    bool noFeatureLeft() const { return data_.noFeatureLeft(); }
    bool isInEnterThemeProcess() const { return data_.getInEnterThemeProcess() > 0; }
    bool isLoadingHidden() const { return loadingHidden_; }
    /// The middle of the active board, where auto spin shows a win.
    Vec2 getAutoNode() const;
    /// Where the next prize of this spin sets off, beside the others. It hides no number there.
    Vec2 takePrizePlace() const;
    /// The world position of the footer's "win", "free_count" or "total_bet"; empty for any other kind.
    std::optional<Vec2> getFooterNodesPos(std::string_view kind) const;
    /// World positions; the origin without a footer.
    Vec2 getFooterWinWordPos() const { return footer_ ? footer_->getWinWordPos() : Vec2(); }
    Vec2 getFooterBetLabelWorldPos() const { return footer_ ? footer_->getBetLabelWorldPos() : Vec2(); }
    /// The path of a file in the theme's resource folder.
    std::string getPic(const std::string& path) const { return data_.getThemeResourcePath() + path; }
    Value getPayMulti() const { return data_.getThemeConfig("pay_muti"); }
    /// The folders of the big-win effects, and of the coins popup for wins under auto spin.
    std::string getWinEffectPath() const { return data_.getWinEffectPath(); }
    static std::string getAutoRollPopup() { return "common_theme/auto_showcoins/"; }

    // --- For other features ---
    /// Sets a function that runs once while the theme is entered, and gets a completion callback.
    void registerEnterThemeCallFunc(const Value& func);
    void setFooterEnable(bool enable, const Value& pushData = {});
    void setHeaderEnable(bool enable, const Value& pushData = {});
    /// Shows or hides the header's buttons; coins, chips and level stay.
    void setHeaderEnableByPart(bool enable);
    void setSuspensionHeaderEnable(bool enable);
    /// The key that spins calls `touch_func` instead, until the same `touch_from` comes without a function.
    void copyFuncToKeyBoard(const Value& pushData);
    void onContactCustomerService();
    /// Refits the theme after the screen's size has changed.
    void adaptToScreen();

    /// Returns true when the theme plays its own sounds for the win count-up.
    virtual bool checkPlayCustomRollSound(double /*mul*/) { return false; }
    virtual bool checkStopCustomRollSound(double /*mul*/) { return false; }

protected:
    // --- Hooks for themes ---
    /// May change the server's reply before anybody reads it.
    virtual void preProcessEnterThemeData(const Value& /*data*/) {}
    /// Called once the main view and the modules exist.
    virtual void customInitialize() {}
    virtual std::string getBaseBoardName() const { return "base"; }
    /// Where to resume a game that the player left.
    struct Recovery {
        std::string board; // empty for a bonus game: the active one stays
        std::string returnBoard, returnStep;
    };
    /// What is left empty becomes "free", "base" and "freespin_start".
    virtual Recovery dealFreeSpinRecoverBehavior(const Value& /*enterData*/) const { return {}; }
    virtual Recovery dealBonusRecoverBehavior(const Value& /*enterData*/) const
    {
        return {"", "base", "bonus_selector"};
    }
    virtual void recoverFreeGame(const Value& enterData);
    virtual void recoverBonusView(const Value& enterData);
    virtual void refreshThemeSpecial(const Value& /*data*/) {}
    virtual void onFooterBoardOpen(const Value& /*data*/) {}
    virtual void onFooterBoardClosed(const Value& /*data*/) {}
    virtual void onFooterBoardStartClose(const Value& /*data*/) {}

    /// A step of the entrance. It calls `done` when finished; a step that fails or drops `done` counts as
    /// finished.
    using EnterStep = std::function<void(const Once<>& done)>;
    virtual std::vector<EnterStep> getEnterThemeHandlerProcessNew();
    void initMainView();
    void tell(std::string_view event, const Value& data = {}) const;

private:
    void listen();
    void handleEnterThemeNew();
    void finshEnterThemeProcessNew();
    void hideThemeLoadingView(const Once<>& done);
    void handleSystemEnterTheme(const Once<>& done);

    void recoverReconnectFeatureView();
    void jumpTo(const Recovery& recovery);

    void handleThemeOOC(const Value& data);
    void onUserCoinsChange();
    void onCollectStore(const Value& data);
    void onChangeLounge(const Value& data);
    void onJackpotBoostCollect(const Value& data);

    SlotDataManager& data_;
    Handle<PlayScene> curScene_;
    std::shared_ptr<SlotEventManager> eventManager_;
    std::shared_ptr<SlotModuleManager> moduleManager_;
    Handle<ThemeHeader> header_;
    Handle<ThemeFooter> footer_;
    bool loadingHidden_ = false, isLeft_ = false;
    std::string mainView_;
};
