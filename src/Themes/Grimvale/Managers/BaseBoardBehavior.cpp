/*
 * Lays out the sequence after a paid spin and fills in the steps that this theme plays in its own
 * way. Steps follow the list's order unless a selector names another one to go on from. A step has
 * to report its own end, or the sequence stands still: by stepToNextSequence, by a selector's
 * result, by stepDone after a delay, or through ask, whose receiver calls the callback in the
 * event's data. The visible changes are left to the managers that listen to the theme events.
 */
#include "src/Themes/Grimvale/Managers/BaseBoardBehavior.h"

#include "src/Themes/Grimvale/Managers/BaseBoardManager.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/FreeType.h"

namespace grimvale {

// Branch targets are found by name, so whoever renames a step must rename it in the selectors too.
// Steps that occur twice carry the suffix _bonus in the wheel's part, which keeps their names
// distinct.
std::vector<SlotBehaviorManager::Step> BaseBoardBehavior::getMsgProcessors()
{
    using Self = BaseBoardBehavior;
    Step grand = step("grand_selector", &Self::MsgSelector_Grand);
    // MsgSelector_Grand answers 1, 2 or 3 for these names in turn. Free games after the wheel thus
    // enter at transition_base2free, past freespin_selector and the scatter steps, and a result
    // with neither goes straight to the pay.
    grand.branch = {"roll_wheel_win_to_footer", "transition_base2free", "add_coins_to_header"};
    return {
        step("pre_activity_process", &Self::MsgProcessor_PreActivityProcess),
        step("common_wait", &Self::MsgProcessor_CommonWait),
        step("collect_scatter", &Self::MsgProcessor_CollectScatter),
        step("before_win_pos", &Self::MsgProcessor_BigWinEffect),
        step("win_pos_list", &Self::MsgProcessor_WinPosList),
        step("base_rollup", &Self::MsgProcessor_BaseRollup),
        // The wheel.
        step("bonus_selector", &Self::MsgSelector_Bonus, "stop_background_music_bonus", "freespin_selector"),
        step("stop_background_music_bonus", &Self::MsgProcessor_StopBackgroundMusic),
        step("stop_draw_animation_bonus", &Self::MsgProcessor_StopDrawAnimation),
        step("scatter_pos_list_bonus", &Self::MsgProcessor_ScatterPosList),
        step("transition_base2wheel", &Self::MsgProcessor_TransitionBase2Wheel),
        step("collect_coins_bonus", &Self::MsgProcessor_CollectCoins, {{"collect_type", 1}}),
        grand,
        step("roll_wheel_win_to_footer", &Self::MsgProcessor_BaseRollup, {{"hideFont", true}}),
        step("transition_wheel2base", &Self::MsgProcessor_TransitionWheel2Base),
        // Free games.
        step("freespin_selector", &Self::MsgSelector_Freespin, "stop_background_music",
             "add_coins_to_header"),
        step("stop_background_music", &Self::MsgProcessor_StopBackgroundMusic),
        step("stop_draw_animation", &Self::MsgProcessor_StopDrawAnimation),
        step("scatter_pos_list", &Self::MsgProcessor_ScatterPosList),
        step("transition_base2free", &Self::MsgProcessor_TransitionBase2Free),
        step("free_start_popup", &Self::MsgProcessor_FreeStartPopup),
        step("freespin_start", &Self::MsgProcessor_FreespinStart),
        step("reset_scatter_animation", &Self::MsgProcessor_ResetScatterAnimation),
        step("transition_free2base", &Self::MsgProcessor_TransitionFree2Base),
        step("collect_coins_free", &Self::MsgProcessor_CollectCoins, {{"collect_type", 0}}),
        step("roll_to_footer_after_free", &Self::MsgProcessor_RollToFooterAfterFree),
        // The pay, and the next spin.
        step("add_coins_to_header", &Self::MsgProcessor_AddCoinsToHeader),
        step("remove_point_bet", &Self::MsgProcessor_RemovePointBet),
        step("post_activity_process", &Self::MsgProcessor_PostActivityProcess),
        step("main_finish", &Self::MsgProcessor_MainFinish),
        step("auto_spin", &Self::MsgProcessor_AutoSpin),
    };
}

BaseBoardManager& BaseBoardBehavior::baseBoard() const
{
    // Throws std::bad_cast if the behavior is joined to another kind of board.
    return dynamic_cast<BaseBoardManager&>(board());
}

void BaseBoardBehavior::MsgProcessor_CollectScatter(const Value&)
{
    auto moon = baseBoard().checkNeedCollectScatter();
    // Without a moon no event goes out and nothing would call back, so the step has to end here.
    if (!moon) return stepToNextSequence();
    Vec2 place = baseBoard().getCellWorldPos(moon->col, moon->row);
    // DiskDataManager hands the place and the key to its counters, and the sequence waits for
    // their callback.
    ask(ThemeEvents::ON_COLLECT_SCATTER,
        {{"world_pos", {{"x", place.x}, {"y", place.y}}}, {"key", moon->key}});
}

// --- The wheel ---

void BaseBoardBehavior::MsgProcessor_TransitionBase2Wheel(const Value& params)
{
    slotAudioManager.playMusicByName("WheelInSFX");
    ask(ThemeEvents::ON_TRANSITION_BASE2WHEEL, params);
}

/// The grand jackpot, free games, or neither.
void BaseBoardBehavior::MsgSelector_Grand(const Value&)
{
    // Either source is enough: a broadcast jackpot or a jp_win in the bonus data. The grand is
    // tested first, so it takes precedence over free games.
    bool isGrand = slotDataManager.getBroadcastJp().length() > 0 ||
                   slotDataManager.getBonusGameData()["jp_win"].length() > 0;
    onSelectorMultiBranchResult(isGrand ? 1 : slotDataManager.getFreeGameData() ? 2 : 3);
}

void BaseBoardBehavior::MsgProcessor_TransitionWheel2Base(const Value& params)
{
    ask(ThemeEvents::ON_TRANSITION_WHEEL2BASE, params);
}

// --- Free games ---

void BaseBoardBehavior::MsgProcessor_TransitionBase2Free(const Value&)
{
    slotAudioManager.playMusicByName("TransIntoFG_Intro");
    dispatchEvent(ThemeEvents::ON_TRANSITION_BASE2FREE,
                  {{"free_game_data", slotDataManager.getFreeGameData()}});
    // The event above carries no callback, so a fixed 2.5 seconds stand for the length of the
    // transition.
    slotUIManager.delayCallBack(2.5, stepDone());
}

Value BaseBoardBehavior::getFreespinTriggerData(const Value& free_game_data)
{
    int popup = freeTypeOf(free_game_data);
    // Type 2 opens d_free2, or d_free7 when the flag is 1.
    if (slotDataManager.getGMFlag("free", free_game_data) == 1) popup += 5;
    // Both callbacks run after this method has returned. They hold the audio manager by reference,
    // so it must outlive the popup.
    Value opened = Value::function([&audio = slotAudioManager](const Value&) {
        audio.stopMusicByName("WheelBonusMusicTerm");
        audio.playBackgroundMusic("free_trigger_bgm");
        return Value();
    });
    Value clicked = Value::function([&audio = slotAudioManager](const Value&) {
        audio.stopBackgroundMusic();
        audio.playBackgroundMusic("free_bgm");
        return Value();
    });
    return {{"ui_name", "d_free" + std::to_string(popup)},
            {"parent", "dialogLayer"},
            {"init_callback", opened},
            {"click_callback", clicked}};
}

void BaseBoardBehavior::MsgProcessor_ResetScatterAnimation(const Value&)
{
    baseBoard().resetScatterAnimation();
    stepToNextSequence();
}

void BaseBoardBehavior::MsgProcessor_TransitionFree2Base(const Value&)
{
    slotAudioManager.playMusicByName("TransOutFG_Outro");
    dispatchEvent(ThemeEvents::ON_TRANSITION_FREE2BASE);
    // The base music starts when the 4 seconds are over, just before the next step, which leaves
    // that time to the outro.
    slotUIManager.delayCallBack(4, [&audio = slotAudioManager, done = stepDone()] {
        audio.playBackgroundMusic("base_background");
        done();
    });
}

} // namespace grimvale
