#pragma once

#include "src/SlotGameTheme/core/SlotBoard.h"

/// What a board does after its reels have stopped, step by step: shows the wins, counts them up, branches
/// into free games, pays, starts the next spin. A subclass gives the list:
///
///     std::vector<Step> BaseBoardBehavior::getMsgProcessors()
///     {
///         using Self = BaseBoardBehavior;
///         return {step("common_wait", &Self::MsgProcessor_CommonWait, {{"delay", 0.5}}),
///                 step("freespin_selector", &Self::MsgSelector_Freespin, "free_start", "auto_spin"),
///                 ...
///
/// A step moves the list on by stepToNextSequence(), now or later. Most only tell the theme's bus what is due
/// (SlotCommonEvents::BEHAVIOR_STEP); the listener whose work it is keeps the `callback` and calls it when it
/// is done. A step that fails, and one whose callback nobody keeps, is left behind.
class SlotBehaviorManager : public SlotBoardBehavior {
public:
    using SlotBoardBehavior::SlotBoardBehavior;

    struct Step {
        std::string msg_type; // its name, once in a list
        std::function<void(const Value& params)> handler;
        Value params = Value::table();
        std::vector<std::string> branch = {}; // where a selector goes on: for yes and no, or for 1, 2, 3, ...
    };

    void bindBoardManager(SlotBoard& board) override { board_ = board; }
    /// Only an active list starts when the reels stop.
    void activateBehaviorTree(bool active) { isActivated_ = active; }
    void onAllReelStop();

    int currentProcessStep() const override { return currentProcessStep_; }
    std::string getCurrentProcessName();
    void setStepPosTo(int position) override { currentProcessStep_ = position; }
    void setStepPosTo(const std::string& stepName) override;
    void stepToNextSequence() override;
    /// Starts the named step. For an unknown name it is the one after the current step; for none, nothing.
    void switchProcessTo(const std::string& stepName);
    /// The running step goes on, but the next one waits for resume.
    void pauseBehaviorTree() { isPaused_ = true; }
    void resumeBehaviorTree();

    // --- Answers of a selector, now or later ---
    void onSelectorResult(bool result) { onSelectorMultiBranchResult(result ? 1 : 2); }
    /// From 1.
    void onSelectorMultiBranchResult(int result);

protected:
    virtual std::vector<Step> getMsgProcessors() { return {}; }
    /// The last step is done.
    virtual void processFunctionFinish() {}
    /// A win that is worth a celebration.
    virtual bool triggerBigWinEffect() const;
    SlotBoard& board() const { return *board_; }

    // --- Steps ---
    void MsgProcessor_CommonWait(const Value& params); // `delay`
    void MsgProcessor_BigWinEffect(const Value& params);
    void MsgProcessor_StopBackgroundMusic(const Value& params);
    void MsgProcessor_StopDrawAnimation(const Value& params);
    void MsgProcessor_ResetSymbolAnimation(const Value& params);
    void MsgProcessor_RemovePointBet(const Value& params);
    void MsgProcessor_MainFinish(const Value& params);
    void MsgProcessor_LinkBoard(const Value&) { stepToNextSequence(); } // a place to return to
    void MsgProcessor_PreActivityProcess(const Value& params);
    void MsgProcessor_WinPosList(const Value& params);
    void MsgProcessor_BaseRollup(const Value& params);
    void MsgProcessor_ScatterPosList(const Value& params); // `delay`, `audio_name`
    void MsgProcessor_CollectCoins(const Value& params);   // `collect_type`, `special_data`
    void MsgProcessor_RollToFooterAfterFree(const Value& params);
    void MsgProcessor_AddCoinsToHeader(const Value& params);
    void MsgProcessor_PostActivityProcess(const Value& params);
    /// Holds the list while spins go on by themselves; the next one starts it anew.
    void MsgProcessor_AutoSpin(const Value& params);
    void MsgSelector_Freespin(const Value& params);
    void MsgSelector_Bonus(const Value& params);

    template <class T>
    Step step(const char* name, void (T::*method)(const Value&), Value params = Value::table())
    {
        return {name, [this, method](const Value& with) { (static_cast<T*>(this)->*method)(with); }, params};
    }
    template <class T>
    Step step(const char* name, void (T::*selector)(const Value&), const char* yes, const char* no)
    {
        Step selecting = step(name, selector);
        selecting.branch = {yes, no};
        return selecting;
    }
    /// Tells the event with the params and a `callback` that moves the list on.
    void ask(const char* event, const Value& params);
    /// What to call when the running step is done. Once the list has gone on in another way, it does nothing.
    Once<> stepDone();
    /// Opens a popup of the theme: what SlotUIManager::openPopupUI takes, as the list has it, with what the
    /// theme says over it. The list goes on when it has closed, unless the theme has an `end_callback`.
    void openPopup(Value data, const Value& theme);

private:
    const std::vector<Step>& processSequence();
    size_t placeOf(const std::string& stepName); // from 1; 0 when there is none

    Handle<SlotBoard> board_;
    std::optional<std::vector<Step>> processSequence_;
    int currentProcessStep_ = 0;
    int started_ = 0; // counts the steps that were started
    bool isActivated_ = false, isPaused_ = false, cacheOneStepToNext_ = false;
};

/// What follows a respin is up to the theme.
using SlotRespinBehaviorManager = SlotBehaviorManager;
