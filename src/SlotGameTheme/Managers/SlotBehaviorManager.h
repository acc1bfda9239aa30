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
/// A step advances the list with stepToNextSequence(), now or later. Most only dispatch an event on the
/// theme's bus (SlotCommonEvents::BEHAVIOR_STEP); the listener that handles it keeps the `callback` and calls
/// it when done. A step is skipped if it fails or if no listener keeps its callback.
class SlotBehaviorManager : public SlotBoardBehavior {
public:
    using SlotBoardBehavior::SlotBoardBehavior;

    struct Step {
        using Operation = std::function<void(const Value& params)>;
        std::string msg_type; // the step's name, unique in its list
        Operation handler;    // without one, the list stays on the step
        Value params = Value::table();
        std::vector<std::string> branch = {}; // where a selector goes on: for yes and no, or for 1, 2, 3, ...
        Operation restoreHandler = {};        // runs in place of the handler on the restore path
    };

    void bindBoardManager(SlotBoard& board) override { board_ = board; }
    /// Only an active list starts when the reels stop.
    void activateBehaviorTree(bool active) { isActivated_ = active; }
    bool isActivated() const { return isActivated_; }
    void onAllReelStop();

    int currentProcessStep() const override { return currentProcessStep_; }
    std::string getCurrentProcessName();
    void setStepPosTo(int position) override { currentProcessStep_ = position; }
    void setStepPosTo(const std::string& stepName) override;
    void stepToNextSequence() override { advance(&Step::handler); }
    /// Starts the named step. An unknown name starts the next step; an empty name does nothing.
    void switchProcessTo(const std::string& stepName);
    /// Starts the step after the target, which is a step's name or a saved position.
    void switchProcessToNext(const auto& target)
    {
        setStepPosTo(target);
        stepToNextSequence();
    }
    /// The running step goes on, but the next one waits for resume.
    void pauseBehaviorTree() { isPaused_ = true; }
    void resumeBehaviorTree();

    // --- The restore path: walks the same list, but runs each step's restoreHandler ---
    /// An unknown name does nothing.
    void restoreProcessTo(const std::string& stepName);
    void restoreToNextSequence() { advance(&Step::restoreHandler); }

    // --- A selector reports its result, now or later ---
    void onSelectorResult(bool result) { onSelectorMultiBranchResult(result ? 1 : 2); }
    /// Branches count from 1.
    void onSelectorMultiBranchResult(int result);

protected:
    virtual std::vector<Step> getMsgProcessors() { return {}; }
    /// The last step is done.
    virtual void processFunctionFinish() {}
    /// Whether the win is large enough for the big-win effect.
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
    /// Holds the list until other code advances it.
    void MsgProcessor_WaitCollectCoins(const Value&) {}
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
    /// Dispatches the event with the params and a `callback` that advances the list.
    void ask(const char* event, const Value& params);
    /// Returns the callback that ends the running step. It does nothing once the list has advanced otherwise.
    Once<> stepDone();
    /// Opens a theme popup with the list's `data`, overridden by `theme` (see SlotUIManager::openPopupUI).
    /// The list advances when the popup closes, unless `theme` has an `end_callback`.
    void openPopup(Value data, const Value& theme);

private:
    void advance(Step::Operation Step::*operation);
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
