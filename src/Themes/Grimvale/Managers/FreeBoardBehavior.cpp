/*
 * Lays out the sequence after a free spin and describes the popups for added games and for the
 * final win. The popup data carries callbacks, which run later, when the popup opens or is
 * clicked, so what they need is captured beforehand.
 */
#include "src/Themes/Grimvale/Managers/FreeBoardBehavior.h"

#include "engine/scene/Node.h"
#include "src/Themes/GrimvaleScenery/FreeType.h"

namespace grimvale {

std::vector<SlotBehaviorManager::Step> FreeBoardBehavior::getMsgProcessors()
{
    using Self = FreeBoardBehavior;
    // The two selectors stand in a row: without a retrigger the first jumps to
    // free_finish_selector, and with one the sequence reaches it after the popup. The added games
    // are therefore announced before the check for the end, which leads either to freespin_collect
    // or to enable_free_auto_spin.
    return {
        step("common_wait", &Self::MsgProcessor_CommonWait),
        step("win_pos_list", &Self::MsgProcessor_WinPosList),
        step("base_rollup", &Self::MsgProcessor_BaseRollup),
        step("freeRetrigger_selector", &Self::MsgSelector_FreeRetriggerSpin, "stop_draw_animation",
             "free_finish_selector"),
        step("stop_draw_animation", &Self::MsgProcessor_StopDrawAnimation),
        step("scatter_pos_list", &Self::MsgProcessor_ScatterPosList, {{"audio_name", "retrigger_bell"}}),
        step("free_retrigger_popup", &Self::MsgProcessor_FreeRetriggerPopup),
        step("free_finish_selector", &Self::MsgSelector_FreeFinished, "freespin_collect",
             "enable_free_auto_spin"),
        step("freespin_collect", &Self::MsgProcessor_UIFreespinCollectConfirm, {{"not_stopmusic", true}}),
        step("freespin_End", &Self::MsgProcessor_FreeFreespinEnd),
        step("enable_free_auto_spin", &Self::MsgProcessor_EnableFreeAutoSpin),
        step("auto_spin", &Self::MsgProcessor_AutoSpin),
    };
}

Value FreeBoardBehavior::getFreespinRetriggerData(const Value& free_game_data)
{
    // The type is read now and held by value, as the popup opens after free_game_data may have
    // gone.
    Value opened = Value::function([type = freeTypeOf(free_game_data)](const Value& popup) {
        dressMoreFreeGames(*popup.object<Node>(), type);
        return Value();
    });
    return {{"ui_name", "d_free_more"}, {"parent", "dialogLayer"}, {"init_callback", opened}};
}

Value FreeBoardBehavior::getFreespinCollectData(const Value& /*params*/)
{
    Value clicked = Value::function([&audio = slotAudioManager](const Value&) {
        audio.stopBackgroundMusic();
        audio.playMusicByName("FreeGamesMusicTerm");
        return Value();
    });
    // The total is taken when the data is built, so the popup shows that amount whatever changes
    // later.
    Value opened = Value::function([coins = slotDataManager.getTotalWin()](const Value& popup) {
        dressFreeGamesEnd(*popup.object<Node>(), coins);
        return Value();
    });
    return {{"ui_name", "d_free_collect"},
            {"parent", "dialogLayer"},
            {"init_callback", opened},
            {"click_callback", clicked}};
}

} // namespace grimvale
