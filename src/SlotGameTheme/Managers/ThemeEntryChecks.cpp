#include "src/SlotGameTheme/Managers/ThemeEntryChecks.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"

std::vector<Chain::Step> ThemeEntryChecks::steps()
{
    using Self = ThemeEntryChecks;
    auto own = [this](void (Self::*check)(const Next&)) {
        return [this, check](const Next& next) { (this->*check)(next); };
    };
    auto ask = [](const char* service) {
        return [service](const Next& next) { Services::askThen(service, next); };
    };
    return {
        {"check_big_guy_clash_result_on_enter", own(&Self::check_big_guy_clash_result_on_enter)},
        {"check_lounge_state_on_enter", own(&Self::check_lounge_state_on_enter)},
        {"check_spin_career_guide", own(&Self::check_spin_career_guide)},
        {"check_roadmap_old_user_guide", ask("roadMapCtl.checkOldUserGuide")},
        {"check_quest_auto_pop", own(&Self::check_quest_auto_pop)},
        {"check_achievement_on_enter", own(&Self::check_achievement_on_enter)},
        {"check_extra_callback", own(&Self::check_extra_callback)},
        {"check_e_activity_remind", ask("EActivityRemindManager.checkAndShowRemind")},
        {"check_coin_pusher_round_select", own(&Self::check_coin_pusher_round_select)},
        {"check_challenge_weekend_switch", ask("suspensionHeaderCtl.executePendingRefresh")},
        {"check_challenge_auto_pop", own(&Self::check_challenge_auto_pop)},
        {"check_weekend_first_pop", ask("SuspensionNodeManager.checkAndShow")},
    };
}

void ThemeEntryChecks::check_big_guy_clash_result_on_enter(const Next& next)
{
    if (Services::isTrue("BigGuyClashControl.checkChallengeTimeEnded") ||
        !Services::isTrue("BigGuyClashControl.isClashEnded"))
        return next();
    TimerCallFunc::unscheduleGroup("big_guy_clash_round_end"); // it would show the result too
    Services::askThen("BigGuyClashControl.checkPopResultDialog", next);
}

void ThemeEntryChecks::check_lounge_state_on_enter(const Next& next)
{
    if (!Services::isTrue("VIPController.getLoungeState") || data_.getIsLoungeTheme()) return next();
    Services::askThen("VIPController.checkVipBoostEnd", next);
}

void ThemeEntryChecks::check_spin_career_guide(const Next& next)
{
    constexpr int kBeginner = 2, kStep = 3;
    bool isGuided = !data_.getFreeGameState() && User::getInstance().getLevel() <= kBeginner;
    if (isGuided && DataCenter::get("config.spinGuideIndex").integer() == kStep)
        Services::tell("usrGuideCtl.checkUserSpinGuide", {{"step", kStep}});
    next();
}

void ThemeEntryChecks::check_quest_auto_pop(const Next& next)
{
    data_.isQuestTheme() ? Services::askThen("questCtl.onEnterQuestTheme", next) : next();
}

void ThemeEntryChecks::check_achievement_on_enter(const Next& next)
{
    Services::tell("AchievementController.setEnterLobbyState", false);
    if (data_.getFreeGameState()) return next();
    Services::askThen("AchievementController.switchToAutoMode", next, {{"isShow", true}});
}

void ThemeEntryChecks::check_extra_callback(const Next& next)
{
    Value func = std::exchange(extraEnterThemeFunc_, {});
    func.isFunction() ? static_cast<void>(func(callable(next))) : next();
}

/// The player left the coin pusher to begin it anew.
void ThemeEntryChecks::check_coin_pusher_round_select(const Next& next)
{
    if (!Services::isTrue("XmasActController.isActivityOpen") ||
        !Services::isTrue("XmasActController.getIsResetGameExit"))
        return next();
    if (Services::isTrue("ChooseMiniGameActController.getIsChooseGameActive"))
        return Services::askThen("ChooseMiniGameActController.openChooseGameDialog", next);
    Services::tell("XmasActController.setIsResetGameExit", false);
    Services::tell("XmasActController.enterGameScene");
    next();
}

void ThemeEntryChecks::check_challenge_auto_pop(const Next& next)
{
    User::getInstance().isFreshUser() ? next()
                                      : Services::askThen("ChallengeControl.autoPopMainDialog", next);
}
