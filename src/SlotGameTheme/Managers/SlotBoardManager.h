#pragma once

#include "src/SlotGameTheme/Common/BaseSlotReel.h"
#include "src/SlotGameTheme/Common/ReelSpinConfig.h"
#include "src/SlotGameTheme/Managers/BoardAnticipation.h"
#include "src/SlotGameTheme/Managers/BoardStop.h"
#include "src/SlotGameTheme/Managers/BoardWinDisplay.h"
#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"

/// A board of reels and its spins: takes the stake, starts the reels, stops them on the server's result, and
/// hands over to the board's steps. SlotBaseBoardManager and SlotFreeBoardManager are its kinds; themes
/// derive their boards from these.
class SlotBoardManager : public SlotBoard, public ReelOwner {
public:
    explicit SlotBoardManager(BaseSlotControl& mainCtl);

    void setBoardActive(bool active) override;
    Vec2 getCenterWorldPos() const override;
    Vec2 takePrizePlace() override;

    // --- What it shows ---
    Node& boardNode() const { return *boardNode_; }
    BaseSlotReel* getSpinLayer() const { return spinLayer.get(); }
    /// The cell of a result's row; null outside of the board. `on_normal_damp` as in BaseSlotCol.
    BaseSlotSymbol* getRetCell(int col, int row, bool on_normal_damp = false) const;
    Vec2 getCellWorldPos(int col, int row) const;
    /// Shows a grid of keys by column and row. Cells that it lacks keep their symbol.
    void resetBoardCellsByItemList(const Value& item_list);
    /// Fills every cell from its column's rolling strip.
    void resetBoardCellsByCurrentReels();
    /// The strips that roll, by column.
    void resetCurrentReels(const Value& reels);
    void stopDrawAnimate() { wins_.stop(); }
    /// Puts the shown symbols of one type into a state.
    void resetSymbolAnimation(SYMBOL_TYPE type = SYMBOL_TYPE::SCATTER,
                              SYMBOL_STATE_CONFIG state = SYMBOL_STATE_CONFIG::IDLE);

    // Layers above the reels, the lowest first.
    Handle<Node> bonusNode;     // symbols that play after their reel has stopped
    Handle<Node> symbolWinNode; // winning symbols
    Handle<Node> bonusWinNode;  // scatters
    Handle<Node> winFramesNode; // what surrounds winning symbols

    // --- Anticipation: suspense on a column that may still complete a feature ---
    virtual bool hasReelAnticipation(int /*col*/) { return false; }
    /// The cells that take part in the anticipation.
    virtual std::vector<BaseSlotSymbol*> getAnticipationSymbols(int /*col*/) { return {}; }
    virtual void createReelAnticipationEffect(int /*col*/) {}
    virtual void removeReelAnticipationEffect(int /*col*/) {}
    virtual void startAnticipationAudio() {}
    virtual void stopAnticipationAudio() {}
    /// What surrounds a winning symbol. `cellPos` is in the space of winFramesNode; `lineIndex` is the pay
    /// line's, 0 without one.
    virtual void playCellRoundEffect(Vec2 cellPos, int key, int col, int row, int lineIndex);

protected:
    // --- Hooks for a theme's board ---
    virtual std::string getBoardNodePath() const = 0;
    virtual EventMap getExtraActiveEventMap() { return {}; }
    virtual std::string getSpinBackgroundMusic() { return "base_background"; }
    virtual void onSpinStartHandler() {}
    /// The server's reply, before the reels are told to stop.
    virtual void handleSpinResult(const Value& /*reply*/) {}
    /// The reels are about to get their stop order; no popup holds them any longer.
    virtual void onStopBoard() {}
    /// Lets a theme change how a column starts: turning upwards, or locked.
    virtual void getSpinColStartActionSpecial(ColumnSpinConfig& /*action*/, int /*col*/) {}
    /// Lets a theme replace a column's stop record, for the result's `theme_info`.
    virtual ColumnStopConfig getSpinColStopAction(const ColumnStopConfig& usual, const Value& /*theme_info*/,
                                                  int /*col*/)
    {
        return usual;
    }
    /// Lets a theme append actions to each round of the display of line wins.
    virtual void addCustomWinPosAnimate(std::vector<Action>& /*round*/) {}
    /// Whether the reels turn longer for this result.
    virtual bool isSpecialSpin() const;
    /// For such a spin: how much longer, and the sounds.
    virtual Value getSpecialTypeData();
    virtual double getReelAnticipationDelay(int col);
    virtual void onReelFallBottomHandler(int /*col*/, bool /*is_fast*/) {}
    virtual void onReelStopHandler(int /*col*/) {}
    virtual void onAllReelStopHandler() {}
    virtual std::string getReelStopAudioName() { return "reel_stop"; }
    /// The steps after a spin are done.
    virtual void finshSpin() {}

    void onInit() override;
    void onDestroy() override;
    /// The board's step list; null when it has none.
    SlotBehaviorManager* steps() const;
    /// The board's entry of the theme's reel configuration.
    const Value& reelConfig() const { return reel_config_; }
    void setWelcomeItemList();

    /// True at the start of each spin. A board clears it to deny the player the stop button for that spin.
    bool canFastStop = true;

private:
    friend class BoardStop;
    friend class BoardWinDisplay;
    EventMap getActiveEventMap();

    bool isSpinBoardActivated() const { return isActive_.value_or(false); }
    void makeSpinButton(const std::string& path);
    Value shownItemList() const;

    // The stages of a spin.
    void touchSpinBtnEnded();
    void onEnableAuto(const Value& data);
    void onOOCSpin(const Value& spin_res);
    void toSpin();
    void spinByItself();
    void spin(const Value& ooc_spin_res = {});
    void spinBoard();
    void onSpinResult(const Value& reply);
    void stopWhenFree() { stop_.stopWhenFree(); }
    void onAllReelStop();
    void onMainFinish(const Value& data);
    void checkAutoSpin(const Value& data);

    void onSymbolRollingUpdate(int key, int col) override;
    void onReelFallBottom(int col, bool is_fast) override;
    void onReelStop(int col) override;

    void onFinishEnterThemeReconnect();
    void onSetBehaviorStep(const Value& data);

    void onWinPosListStep(const Value& data);
    void onScatterPosListStep(const Value& data);
    void onResetSymbolAnimationStep() { resetSymbolAnimation(); }

    std::optional<bool> isActive_;
    bool isGrantedSpinDue_ = false; // no tap spins before it
    int prizes_ = 0;                // that this spin has shown
    Handle<Node> boardNode_, spinBtn_;
    Value reel_config_;
    ReelSpinConfig spinConfig_;
    BoardAnticipation anticipation_;
    BoardStop stop_;
    BoardWinDisplay wins_;
    Value autoSpinCallback_; // of the step that waits while spins go on
};
