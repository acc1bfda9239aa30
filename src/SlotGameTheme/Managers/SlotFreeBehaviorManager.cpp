/*
 * Supplies the ordered steps that follow a free spin and the handlers special to free games.
 * Selectors read slotDataManager and choose the branch; the other handlers move on with
 * stepToNextSequence, open a popup, or dispatch an event. The remaining spin count decides between
 * another spin and the collect path, which ends by switching the free game state off and asking
 * for the return to the former board.
 */
#include "src/SlotGameTheme/Managers/SlotFreeBehaviorManager.h"

namespace Events = SlotCommonEvents;

std::vector<SlotBehaviorManager::Step> SlotFreeBehaviorManager::getMsgProcessors()
{
    using Self = SlotFreeBehaviorManager;
    // A selector names its step for true first, then the one for false: with 0 spins left
    // free_finish_selector goes to freespin_collect, with 3 left to auto_spin. The names are also
    // entry points: SlotFreeBoardManager switches to enable_free_auto_spin and
    // free_finish_selector, so a list without them breaks its start.
    return {
        step("common_wait", &Self::MsgProcessor_CommonWait),
        step("win_pos_list", &Self::MsgProcessor_WinPosList),
        step("base_rollup", &Self::MsgProcessor_BaseRollup),
        step("freeRetrigger_selector", &Self::MsgSelector_FreeRetriggerSpin, "stop_draw_animation",
             "free_finish_selector"),
        step("stop_draw_animation", &Self::MsgProcessor_StopDrawAnimation),
        step("scatter_pos_list", &Self::MsgProcessor_ScatterPosList),
        step("free_finish_selector", &Self::MsgSelector_FreeFinished, "freespin_collect", "auto_spin"),
        step("enable_free_collect_state", &Self::MsgProcessor_EnableFreeCollectState),
        step("freespin_collect", &Self::MsgProcessor_UIFreespinCollectConfirm),
        step("freespin_End", &Self::MsgProcessor_FreeFreespinEnd),
        step("enable_free_auto_spin", &Self::MsgProcessor_EnableFreeAutoSpin),
        step("auto_spin", &Self::MsgProcessor_AutoSpin),
    };
}

void SlotFreeBehaviorManager::MsgProcessor_FreeRetriggerPopup(const Value&)
{
    Value game = slotDataManager.getFreeGameData(), theme = getFreespinRetriggerData(game);
    // A number of spins given by the theme wins over the one in the game data.
    openPopup({{"win_spins", theme["free_spins"].number(game["free_spins"].number())}}, theme);
}

void SlotFreeBehaviorManager::MsgSelector_FreeRetriggerSpin(const Value&)
{
    // Only the presence of free game data counts here, not how many spins it holds.
    onSelectorResult(slotDataManager.getFreeGameData().exists());
}

void SlotFreeBehaviorManager::MsgSelector_FreeFinished(const Value&)
{
    onSelectorResult(slotDataManager.getFreeSpinLeftTimes() <= 0);
}

void SlotFreeBehaviorManager::MsgProcessor_UIFreespinCollectConfirm(const Value& params)
{
    // Passing on while spins are left keeps the total from being shown early if a list reaches
    // this step without the selector.
    if (slotDataManager.getFreeSpinLeftTimes() > 0) return stepToNextSequence();
    if (!params["not_stopmusic"]) slotAudioManager.stopBackgroundMusic();
    Value theme = getFreespinCollectData(params);
    // The music stops right away, but the popup waits for the theme's delay, or 1 second if none
    // is given.
    delayCallBack(theme["delay"].number(1), [this, theme] { collect(theme); });
}

void SlotFreeBehaviorManager::collect(const Value& theme)
{
    if (!theme["not_clear_symbol_animation"]) dispatchEvent(Events::BEHAVIOR_STEP::STOP_DRAW_ANIMATION);
    // A special theme gets this event in place of the popup, so `name` and `total_win` have no
    // effect for it.
    if (slotDataManager.isSpecialTheme())
        return dispatchEvent(Events::COLLECT_REWARD_THEME, {{"collect_type", 0}});
    openPopup({{"ui_name", theme["name"].text("freespin_collect")},
               {"parent", "dialogLayer"},
               {"win_coins", theme["total_win"].number(slotDataManager.getTotalWin())}},
              theme);
}

void SlotFreeBehaviorManager::MsgProcessor_FreeFreespinEnd(const Value&)
{
    if (slotDataManager.getFreeSpinLeftTimes() > 0) return stepToNextSequence();
    dispatchEvent(Events::BEHAVIOR_STEP::STOP_DRAW_ANIMATION);
    // Switched off before RETURN is dispatched, so that whatever answers it finds the free games
    // already over.
    slotDataManager.setFreeGameState(false);
    dispatchEvent(Events::BOARD_FLOW::RETURN);
}

void SlotFreeBehaviorManager::MsgProcessor_EnableFreeAutoSpin(const Value&)
{
    slotDataManager.enableFreeAutoSpin();
    stepToNextSequence();
}

void SlotFreeBehaviorManager::MsgProcessor_EnableFreeCollectState(const Value&)
{
    dispatchEvent(Events::BEHAVIOR_STEP::ENABLE_FREE_COLLECT_STATE);
    stepToNextSequence();
}
