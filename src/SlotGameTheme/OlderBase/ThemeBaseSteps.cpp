/*
 * Lists the steps that follow a spin and runs those that belong to the theme. Most of these pass
 * stepDone() to the theme's control or its free control, and the list goes on when that is called.
 * SelectFree() decides whether free games are announced, continued, paid or passed over. A free
 * spin that is started from here leads back into the same list with the next result.
 */
#include "src/SlotGameTheme/OlderBase/ThemeBaseSteps.h"

#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"

ThemeBaseViewControl& ThemeBaseSteps::theme() const
{
    return dynamic_cast<ThemeBaseViewControl&>(getMainCtl());
}

std::vector<SlotBehaviorManager::Step> ThemeBaseSteps::getMsgProcessors()
{
    using Self = ThemeBaseSteps;
    Step free = step("free_selector", &Self::SelectFree);
    // SelectFree() answers with a position in this list, counted from 1: Won is 1 for "free_won",
    // None is 4 for "add_coins_to_header". Change the order here and in its enum together.
    free.branch = {"free_won", "free_next", "free_collect", "add_coins_to_header"};
    return {
        step("pre_activity_process", &Self::PreActivity),
        step("common_wait", &Self::MsgProcessor_CommonWait),
        step("theme_info", &Self::ThemeInfo),
        step("big_win", &Self::BigWin),
        step("win_pos_list", &Self::MsgProcessor_WinPosList),
        step("base_rollup", &Self::MsgProcessor_BaseRollup),
        step("bonus_selector", &Self::MsgSelector_Bonus, "bonus_game", "free_selector"),
        step("bonus_game", &Self::BonusGame),
        free,
        step("free_won", &Self::FreeWon),
        step("free_next", &Self::FreeNext),
        step("free_collect", &Self::FreeCollect),
        step("collect_coins_free", &Self::MsgProcessor_CollectCoins, {{"collect_type", 0}}),
        step("roll_to_footer_after_free", &Self::MsgProcessor_RollToFooterAfterFree),
        step("free_over", &Self::FreeOver),
        // The pay, and the next spin.
        step("add_coins_to_header", &Self::MsgProcessor_AddCoinsToHeader),
        step("remove_point_bet", &Self::MsgProcessor_RemovePointBet),
        step("post_activity_process", &Self::MsgProcessor_PostActivityProcess),
        step("main_finish", &Self::MsgProcessor_MainFinish),
        step("auto_spin", &Self::MsgProcessor_AutoSpin),
    };
}

void ThemeBaseSteps::PreActivity(const Value& params)
{
    // During free games the activities before the wins are left out, and the step ends itself.
    slotDataManager.getFreeGameState() ? stepToNextSequence() : MsgProcessor_PreActivityProcess(params);
}

void ThemeBaseSteps::ThemeInfo(const Value&)
{
    theme().onThemeInfo(slotDataManager.getRetData(), stepDone());
}

void ThemeBaseSteps::BigWin(const Value&)
{
    theme().checkShowBigWinEffect(slotDataManager.getRetData(), stepDone());
}

void ThemeBaseSteps::BonusGame(const Value&)
{
    theme().playBonusGame(stepDone());
}

// --- Free games ---

void ThemeBaseSteps::SelectFree(const Value&)
{
    enum Branch { Won = 1, Next, Collect, None };
    const ThemeBaseFreeControl& free = theme().getFreeVCtl();
    // A win is checked before the games left, so a last free game that wins more leads to the
    // popup and not to the payout. Without a win, 3 games left give Next and 0 give Collect; off
    // the free board it is None.
    if (free.checkIsWinNormalFree() || free.needStartFreePop()) return onSelectorMultiBranchResult(Won);
    if (!theme().checkIsShowFreeSpinBoard()) return onSelectorMultiBranchResult(None);
    onSelectorMultiBranchResult(slotDataManager.getFreeSpinLeftTimes() > 0 ? Next : Collect);
}

void ThemeBaseSteps::FreeWon(const Value&)
{
    theme().getFreeVCtl().playWon(stepDone());
}

/// The list waits here; the free spin starts it anew.
void ThemeBaseSteps::FreeNext(const Value& params)
{
    slotDataManager.enableFreeAutoSpin();
    MsgProcessor_AutoSpin(params);
}

/// In the theme of a prize, the framework shows what was won, and leaves.
void ThemeBaseSteps::FreeCollect(const Value&)
{
    if (slotDataManager.isSpecialTheme())
        return dispatchEvent(SlotCommonEvents::COLLECT_REWARD_THEME, {{"collect_type", 0}});
    theme().getFreeVCtl().playCollect(stepDone());
}

void ThemeBaseSteps::FreeOver(const Value&)
{
    // This call gets no callback, so the list goes on at once, even if an override starts
    // something that takes time.
    theme().collectFreeRollEnd();
    stepToNextSequence();
}
