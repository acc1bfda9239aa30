#pragma once

#include "src/SlotGameTheme/Common/ReelRecords.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseFreeControl.h"
#include "src/SlotGameTheme/OlderBase/ThemePopup.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

class BonusNewControl;
class SlotBoardManager;
class SlotSystemManager;

/// The older base of slot themes (see docs/waiting.md). A theme on it has one board and one control, which is
/// told of everything and overrides what the theme does in its own way. It runs on the framework's reels,
/// header, footer and requests: ThemeBaseBoard tells the control of the reels, and ThemeBaseSteps of what
/// follows them.
class ThemeBaseViewControl : public BaseSlotControl {
public:
    ThemeBaseViewControl(int themeid, PlayScene& scene, const SlotTheme& theme);
    ~ThemeBaseViewControl() override;

    // --- Entering ---
    /// Makes the theme's controls and its view; the layout exists.
    virtual void initGameControlAndMainView() = 0;
    virtual void dealSpecialFeatureRet(const Value& /*data*/) {}
    /// The last step before the player sees the theme. `data` is the server's reply.
    virtual void adjustTheme(const Value& /*data*/) {}
    virtual void onBetChange(double /*bet*/) {}

    // --- A spin, in the order of its moments ---
    virtual void onSpinStart() {}
    /// No spin began, since the coins don't cover the bet.
    virtual void refreshNotEnoughMoney() {}
    virtual void onSymbolRolled(int /*col*/, int /*key*/) {}
    virtual void adjustThemeReels(const Value& /*ret*/) {}
    virtual void genSpecialOtherSymbolState(const Value& /*rets*/) {}
    virtual void stopControl(const Value& /*stopRet*/) {}
    /// How much longer all reels turn for this result; 0 for most.
    virtual double getSpecialSpinTime(const Value& /*theme_info*/) { return 0; }
    /// May change how a column stops.
    virtual ColumnStopConfig getSpinColStopAction(const Value& /*theme_info*/, int /*pCol*/,
                                                  const ColumnStopConfig& usual)
    {
        return usual;
    }
    /// Whether a column waits for a feature that may still come, and what is seen and heard meanwhile.
    virtual bool checkSpeedUp(int /*checkCol*/) { return false; }
    virtual void playReelNotifyEffect(int /*pCol*/) {}
    virtual void stopReelNotifyEffect(int /*pCol*/) {}
    virtual void onReelFallBottom(int /*pCol*/) {}
    virtual void onReelFastFallBottom(int /*pCol*/) {}
    /// Shows the special symbols of a column that lands. True when they sound in place of the reel.
    virtual bool checkPlaySymbolNotifyEffect(int /*pCol*/, bool /*isFast*/) { return false; }
    virtual void onAllReelStop() {}

    // --- What follows a spin. Steps that take time call back when the game may go on. ---
    virtual void onThemeInfo(const Value& /*ret*/, const Once<>& callFunc) { callFunc(); }
    virtual void checkShowBigWinEffect(const Value& /*ret*/, const Once<>& onEnd) { onEnd(); }
    /// Announces the bonus game. Returns the seconds until it opens.
    virtual double playBonusAnimate(const Value& /*theGameData*/, bool /*isResume*/) { return 0; }
    virtual void dealMusic_ExitBonusGame() {}
    /// Settles a bonus game that had ended when the player left.
    virtual void overBonusByEndGame(const Value& /*data*/) {}
    /// Announces free games: "free_spin", "more_free_spin", or nothing after the player came back. Returns
    /// the seconds until their popup.
    virtual double playFreeSpinItemAnimation(std::string_view /*enterType*/) { return 0; }
    virtual void enterFreeSpin(bool isResume);
    virtual void hideFreeSpinNode();
    /// The free games are paid.
    virtual void collectFreeRollEnd() { unlockLobbyBtn(); }
    /// All is done; the next spin may begin.
    virtual void finshSpin() {}

    // --- For the theme's controls ---
    virtual ThemeBaseFreeControl& getFreeVCtl() const = 0;
    virtual bool checkIsShowFreeSpinBoard() const = 0;
    /// The name under which the bonus class is registered in the theme's package.
    virtual std::string getBonusClass() const { return ""; }
    SlotBoardManager& board() const;
    SlotSystemManager& system() const;
    void showThemeDialog(const ThemePopup& popup, const std::string& name) const;
    /// The same function, which does nothing any more once the theme was left.
    std::function<void()> whilePlayed(std::function<void()> callback);
    /// Calls later, as long as the theme is played, and unless the player skips what is shown.
    void laterCallBack(double seconds, std::function<void()> callback);
    /// While a presentation allows it, the spin button ends all that waits for laterCallBack(). A step that
    /// loses its callback so is over.
    void setThemeSkipTag(bool canSkip) { canSkip_ = canSkip; }
    bool checkCanShowSkipAnim() const { return canSkip_; }
    void spinButtonPressed();
    /// Asks the server to pay a feature: 0 for free games, 1 for a bonus game.
    void collectCoins(int type, const Once<>& paid = {}) const;
    /// Counts the total win up, from what the footer shows.
    void startRollup(const Once<>& onEnd, const Value& options = Value::table()) const;

    // --- A bonus game ---
    void playBonusGame(const Once<>& over);
    /// Free games run, or have been won and not begun.
    bool areFreeGamesLeft() const;
    void saveBonusCheckData(const Value& data) const;
    void cleanBonusSaveData() const;
    void lockLobbyBtn() const;
    void unlockLobbyBtn() const;
    void showActivitysNode() const;
    void hideActivitysNode() const;

protected:
    void customInitialize() override;
    void recoverFreeGame(const Value& enterData) override;
    void recoverBonusView(const Value& enterData) override;

    SlotDataManager& data_;

private:
    void goOnAt(const char* step) const;

    std::shared_ptr<BonusNewControl> bonusHost_;
    Handle<Node> skipNode_; // runs what the player may skip
    bool canSkip_ = false;
};
