/*
 * Runs the steps that follow a spin, one at a time. currentProcessStep_ is the place in the list,
 * counted from 1, with 0 for before the start. onAllReelStop begins the list, and advance moves
 * one place on and runs that step, which goes on by itself or leaves it to a callback from
 * stepDone. started_ counts the starts, so that callbacks of earlier steps can be told apart.
 * Jumps set the place just before their target and then advance.
 */
#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"

#include "engine/core/Log.h"
#include "rules/Slots/WinTiers.h"

namespace Steps = SlotCommonEvents::BEHAVIOR_STEP;

// --- The list ---

const std::vector<SlotBehaviorManager::Step>& SlotBehaviorManager::processSequence()
{
    // Built on first use and then kept, so the list that getMsgProcessors gives cannot change
    // later.
    if (!processSequence_) processSequence_ = getMsgProcessors();
    return *processSequence_;
}

// Counts from 1, so that 0 can mean "no such step". If a name occurs twice, the first place
// counts.
size_t SlotBehaviorManager::placeOf(const std::string& stepName)
{
    size_t place = 0;
    for (const Step& step : processSequence()) {
        ++place;
        if (step.msg_type == stepName) return place;
    }
    return 0;
}

std::string SlotBehaviorManager::getCurrentProcessName()
{
    auto place = static_cast<size_t>(currentProcessStep_);
    bool isStep = place >= 1 && place <= processSequence().size();
    return isStep ? processSequence()[place - 1].msg_type : "";
}

void SlotBehaviorManager::setStepPosTo(const std::string& stepName)
{
    // Only moves the place and runs nothing: the next advance starts the step after this one. An
    // unknown name changes nothing.
    if (size_t place = placeOf(stepName)) currentProcessStep_ = static_cast<int>(place);
}

void SlotBehaviorManager::onAllReelStop()
{
    if (!isActivated_) return;
    slotDataManager.setProcessing(true);
    // advance adds one before it runs a step, so 0 leads to the first.
    currentProcessStep_ = 0;
    stepToNextSequence();
}

// Moves one place on and runs the given operation of that step. The member pointer lets normal
// running and restoring share this code.
void SlotBehaviorManager::advance(Step::Operation Step::*operation)
{
    if (isDestroyed()) return;
    // While paused the place stays as it is. The request is a flag, not a count, so several of
    // them lead to one step on resuming.
    if (isPaused_) {
        cacheOneStepToNext_ = true;
        return;
    }
    int started = ++started_;
    // Past the last step the place returns to 0 before the finish runs.
    if (static_cast<size_t>(++currentProcessStep_) > processSequence().size()) {
        currentProcessStep_ = 0;
        return processFunctionFinish();
    }
    const Step& step = processSequence()[static_cast<size_t>(currentProcessStep_) - 1];
    logs::debug("[SlotBehavior] " + std::to_string(currentProcessStep_) + " " + step.msg_type);
    // A step without this operation stays the current one, and the list waits there.
    if (!(step.*operation)) return;
    bool worked = errors::guard(step.msg_type.c_str(), [&] { (step.*operation)(step.params); });
    // A step that failed is skipped, or the list would hang. If it had already moved the list on
    // before failing, started_ has changed, and skipping again would lose a step.
    if (!worked && started == started_) advance(operation);
}

void SlotBehaviorManager::switchProcessTo(const std::string& stepName)
{
    if (stepName.empty()) return;
    // One before the target, as advance adds one: for the fifth step the place becomes 4. An
    // unknown name leaves the place alone, and the list simply goes on with the next step.
    if (size_t place = placeOf(stepName)) currentProcessStep_ = static_cast<int>(place) - 1;
    stepToNextSequence();
}

void SlotBehaviorManager::restoreProcessTo(const std::string& stepName)
{
    size_t place = placeOf(stepName);
    // Unlike switchProcessTo, an unknown name does nothing here.
    if (place == 0) return;
    currentProcessStep_ = static_cast<int>(place) - 1;
    restoreToNextSequence();
}

void SlotBehaviorManager::resumeBehaviorTree()
{
    isPaused_ = false;
    // The flag is cleared before the step runs, so a pause during that step can set it anew.
    if (std::exchange(cacheOneStepToNext_, false)) stepToNextSequence();
}

void SlotBehaviorManager::onSelectorMultiBranchResult(int result)
{
    auto place = static_cast<size_t>(currentProcessStep_);
    if (place < 1 || place > processSequence().size()) return;
    const Step& selector = processSequence()[place - 1];
    // Results count from 1: result 2 takes branch[1]. One out of range is reported, and the list
    // goes on with the next step rather than stopping.
    if (result >= 1 && static_cast<size_t>(result) <= selector.branch.size())
        return switchProcessTo(selector.branch[static_cast<size_t>(result) - 1]);
    errors::report("no branch " + std::to_string(result), selector.msg_type);
    stepToNextSequence();
}

// --- Steps that others do ---

Once<> SlotBehaviorManager::stepDone()
{
    // Remembers the count at this moment. A callback taken at 7 does nothing once the count is 8,
    // so a late or repeated call cannot push the list on twice.
    auto goOn = [self = Handle<SlotBehaviorManager>(*this), started = started_] {
        if (self && self->started_ == started) self->stepToNextSequence();
    };
    return {goOn, goOn};
}

void SlotBehaviorManager::ask(const char* event, const Value& params)
{
    // Copied, because the parameters belong to the kept list and are used again after the next
    // spin, when this callback would be stale.
    Value data = params.deepCopy();
    data.set("callback", callable(stepDone()));
    dispatchEvent(event, data);
}

void SlotBehaviorManager::openPopup(Value data, const Value& theme)
{
    // Theme fields replace those in `data`. If either brings an end_callback, it is kept, and
    // moving the list on is then up to that callback.
    for (const auto& [key, value] : theme.fields()) data.set(key, value);
    if (!data["end_callback"]) data.set("end_callback", callable(stepDone()));
    slotUIManager.openPopupUI(data);
}

void SlotBehaviorManager::MsgProcessor_PreActivityProcess(const Value& params)
{
    ask(Steps::PRE_ACTIVITY_PROCESS, params);
}

void SlotBehaviorManager::MsgProcessor_WinPosList(const Value& params)
{
    ask(Steps::WIN_POS_LIST, params);
}

void SlotBehaviorManager::MsgProcessor_BaseRollup(const Value& params)
{
    ask(Steps::BASE_ROLLUP, params);
}

void SlotBehaviorManager::MsgProcessor_ScatterPosList(const Value& params)
{
    ask(Steps::SCATTER_POS_LIST, params);
}

void SlotBehaviorManager::MsgProcessor_CollectCoins(const Value& params)
{
    ask(Steps::COLLECT_COINS, params);
}

void SlotBehaviorManager::MsgProcessor_RollToFooterAfterFree(const Value& params)
{
    ask(Steps::ROLL_TO_FOOTER_AFTER_FREE, params);
}

void SlotBehaviorManager::MsgProcessor_AddCoinsToHeader(const Value& params)
{
    ask(Steps::ADD_COINS_TO_HEADER, params);
}

void SlotBehaviorManager::MsgProcessor_PostActivityProcess(const Value& params)
{
    ask(Steps::POST_ACTIVITY_PROCESS, params);
}

void SlotBehaviorManager::MsgProcessor_AutoSpin(const Value& params)
{
    ask(Steps::AUTO_SPIN, params);
}

void SlotBehaviorManager::MsgProcessor_MainFinish(const Value& params)
{
    slotDataManager.onMainFinish();
    dispatchEvent(SlotCommonEvents::REFRESH_BET_LIST); // a dialog after the spin may have brought new bets
    ask(Steps::MAIN_FINISH, params);
}

void SlotBehaviorManager::MsgProcessor_BigWinEffect(const Value& params)
{
    // The list waits for the callback only if there is an effect to show; otherwise it goes on at
    // once.
    if (triggerBigWinEffect()) return ask(Steps::BIG_WIN_EFFECT, params);
    stepToNextSequence();
}

bool SlotBehaviorManager::triggerBigWinEffect() const
{
    double win = slotDataManager.getRetData()["base_win"].number();
    // The first test matters for a bet of 0, where the limit is 0 too and a spin without a win
    // would reach it.
    return win > 0 && win >= WinTiers::kBig * slotDataManager.getCurBet();
}

// --- Steps that are done at once ---

void SlotBehaviorManager::MsgProcessor_CommonWait(const Value& params)
{
    slotUIManager.delayCallBack(params["delay"].number(), stepDone());
}

void SlotBehaviorManager::MsgProcessor_StopBackgroundMusic(const Value&)
{
    slotAudioManager.stopBackgroundMusic();
    stepToNextSequence();
}

void SlotBehaviorManager::MsgProcessor_StopDrawAnimation(const Value&)
{
    // Sent without a callback, so listeners cannot hold the list; the next step starts as soon as
    // the event has been sent.
    dispatchEvent(Steps::STOP_DRAW_ANIMATION);
    stepToNextSequence();
}

void SlotBehaviorManager::MsgProcessor_ResetSymbolAnimation(const Value&)
{
    dispatchEvent(Steps::RESET_SYMBOL_ANIMATION);
    stepToNextSequence();
}

void SlotBehaviorManager::MsgProcessor_RemovePointBet(const Value&)
{
    dispatchEvent(SlotCommonEvents::REMOVE_POINT_BET);
    stepToNextSequence();
}

void SlotBehaviorManager::MsgSelector_Freespin(const Value&)
{
    // Free game data in the result decides which of the step's branches is taken.
    onSelectorResult(slotDataManager.getFreeGameData().exists());
}

void SlotBehaviorManager::MsgSelector_Bonus(const Value&)
{
    onSelectorResult(slotDataManager.getBonusGameData().exists());
}
