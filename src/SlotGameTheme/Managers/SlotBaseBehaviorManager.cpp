/*
 * Defines the default order of steps after a paid spin and the way over to the free board. The
 * selector either enters the free game steps or jumps past them, and both ways meet again at
 * add_coins_to_header. The free game way shows a popup, then freespin_start leaves this list by a
 * jump event that carries the name of the step at which the list was left.
 */
#include "src/SlotGameTheme/Managers/SlotBaseBehaviorManager.h"

std::vector<SlotBehaviorManager::Step> SlotBaseBehaviorManager::getMsgProcessors()
{
    using Self = SlotBaseBehaviorManager;
    // Step names are also jump targets, compared as text: the branches of freespin_selector, and
    // "freespin_start" in MsgProcessor_FreespinStart_noTransition. A step renamed here must be
    // renamed there too.
    return {
        step("pre_activity_process", &Self::MsgProcessor_PreActivityProcess),
        step("common_wait", &Self::MsgProcessor_CommonWait),
        step("win_pos_list", &Self::MsgProcessor_WinPosList),
        step("base_rollup", &Self::MsgProcessor_BaseRollup),
        step("freespin_selector", &Self::MsgSelector_Freespin, "stop_background_music",
             "add_coins_to_header"),
        step("stop_background_music", &Self::MsgProcessor_StopBackgroundMusic),
        step("stop_draw_animation", &Self::MsgProcessor_StopDrawAnimation),
        step("scatter_pos_list", &Self::MsgProcessor_ScatterPosList),
        step("free_start_popup", &Self::MsgProcessor_FreeStartPopup),
        step("freespin_start", &Self::MsgProcessor_FreespinStart),
        step("after_returnto_base_from_free", &Self::MsgProcessor_LinkBoard),
        step("reset_scatter_animation", &Self::MsgProcessor_ResetSymbolAnimation),
        step("collect_coins", &Self::MsgProcessor_CollectCoins, {{"collect_type", 0}}),
        step("roll_to_footer_after_free", &Self::MsgProcessor_RollToFooterAfterFree),
        step("add_coins_to_header", &Self::MsgProcessor_AddCoinsToHeader),
        step("remove_point_bet", &Self::MsgProcessor_RemovePointBet),
        step("post_activity_process", &Self::MsgProcessor_PostActivityProcess),
        step("main_finish", &Self::MsgProcessor_MainFinish),
        step("auto_spin", &Self::MsgProcessor_AutoSpin),
    };
}

void SlotBaseBehaviorManager::MsgProcessor_FreeStartPopup(const Value&)
{
    // The theme's number of spins wins over the server's: with 10 from the theme and 8 in the game
    // data, win_spins is 10. The other theme fields are merged in by openPopup.
    Value game = slotDataManager.getFreeGameData(), theme = getFreespinTriggerData(game);
    openPopup({{"win_spins", theme["free_spins"].number(game["free_spins"].number())}}, theme);
}

void SlotBaseBehaviorManager::MsgProcessor_FreespinStart(const Value& params)
{
    delayCallBack(params["switch_board_delay"].number(),
                  [this, params, step = getCurrentProcessName()] { jumpToFreeBoard(params, step, {}); });
}

void SlotBaseBehaviorManager::MsgProcessor_FreespinStart_noTransition(const Value& params)
{
    Value link{{"freespin_delay", params["freespin_delay"]}, {"init_data", params["init_data"]}};
    // Gives "freespin_start" whatever step is running, so the list comes back to the same place as
    // after the usual way.
    jumpToFreeBoard(params, "freespin_start", link);
}

void SlotBaseBehaviorManager::jumpToFreeBoard(const Value& params, const std::string& step, const Value& link)
{
    // Parameters of the step take precedence; the defaults lead from this board to "free" and name
    // the given step as the origin.
    Value jump{{"to_board", params["to_board"].text("free")},
               {"from_board", params["from_board"].text(board().getBoardType())},
               {"from_behavior", params["from_behavior"].text(step)},
               {"link_board_config", link}};
    dispatchEvent(SlotCommonEvents::BEFORE_SWITCH_BOARD, jump);
    // Set between the two events: listeners of BEFORE_SWITCH_BOARD run before the change, those of
    // JUMP find the free game state already on.
    slotDataManager.setFreeGameState(true);
    dispatchEvent(SlotCommonEvents::BOARD_FLOW::JUMP, jump);
}
