/*
 * Lists the checks that run in order when a player enters a theme. Each step receives `next` and
 * either calls it at once, when it has nothing to show, or passes it to a port or service that
 * calls it when done. Most share no state; only the registered entry function is kept between
 * calls.
 */
#include "src/SlotGameTheme/Managers/ThemeEntryChecks.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Challenge.h"
#include "src/Ports/Clash.h"
#include "src/Ports/CoinPusher.h"
#include "src/Ports/MiniGames.h"
#include "src/Ports/Services.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Ports/VIP.h"

std::vector<Chain::Step> ThemeEntryChecks::steps()
{
    using Self = ThemeEntryChecks;
    // Binds a member check to this object, so the object must live until the chain has ended.
    auto own = [this](void (Self::*check)(const Next&)) {
        return [this, check](const Next& next) { (this->*check)(next); };
    };
    auto ask = [](const char* service) {
        return [service](const Next& next) { Services::askThen(service, next); };
    };
    // The steps run from top to bottom. The pending refresh goes in by reference, so what the port
    // holds when the step runs is what gets called.
    return {
        {"check_big_guy_clash_result_on_enter", own(&Self::check_big_guy_clash_result_on_enter)},
        {"check_lounge_state_on_enter", own(&Self::check_lounge_state_on_enter)},
        {"check_spin_career_guide", own(&Self::check_spin_career_guide)},
        {"check_roadmap_old_user_guide", ask("roadMapCtl.checkOldUserGuide")},
        {"check_quest_auto_pop", own(&Self::check_quest_auto_pop)},
        {"check_achievement_on_enter", own(&Self::check_achievement_on_enter)},
        {"check_extra_callback", own(&Self::check_extra_callback)},
        {"check_e_activity_remind", own(&Self::check_e_activity_remind)},
        {"check_coin_pusher_round_select", own(&Self::check_coin_pusher_round_select)},
        {"check_challenge_weekend_switch", std::cref(Ports::SuspensionHeader::executePendingRefresh)},
        {"check_challenge_auto_pop", own(&Self::check_challenge_auto_pop)},
        {"check_weekend_first_pop", ask("SuspensionNodeManager.checkAndShow")},
    };
}

void ThemeEntryChecks::check_big_guy_clash_result_on_enter(const Next& next)
{
    // Goes on to the result only if the clash is over and checkChallengeTimeEnded() is false.
    if (Ports::Clash::checkChallengeTimeEnded() || !Ports::Clash::isClashEnded()) return next();
    TimerCallFunc::unscheduleGroup("big_guy_clash_round_end"); // it would show the result too
    Ports::Clash::checkPopResultDialog(next);
}

void ThemeEntryChecks::check_lounge_state_on_enter(const Next& next)
{
    // Inside a lounge theme the check is left out, as it is for a player without lounge state.
    if (!Services::isTrue("lounge.getLoungeState") || data_.getIsLoungeTheme()) return next();
    Ports::VIP::checkVipBoostEnd(next);
}

void ThemeEntryChecks::check_spin_career_guide(const Next& next)
{
    constexpr int kBeginner = 2, kStep = 3;
    bool isGuided = !data_.getFreeGameState() && User::getInstance().getLevel() <= kBeginner;
    // Told rather than asked, so the chain doesn't wait for this guide. Step 4 belongs to
    // SpinChecks::check_guide, after a spin.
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
    // Reset on each entry, also when the player comes back into free games and nothing is shown.
    Ports::Achievements::setEnterLobbyState(false);
    if (data_.getFreeGameState()) return next();
    Ports::Achievements::switchToAutoMode({{"isShow", true}}, next);
}

void ThemeEntryChecks::check_extra_callback(const Next& next)
{
    // The field is emptied before the call, so the function runs once, and one that it registers
    // meanwhile is kept for the next entry.
    Value func = std::exchange(extraEnterThemeFunc_, {});
    func.isFunction() ? static_cast<void>(func(callable(next))) : next();
}

/// The reminder offers a switch, which does nothing while a feature goes on.
void ThemeEntryChecks::check_e_activity_remind(const Next& next)
{
    data_.hasReconnectFeature() ? next() : Ports::MiniGames::checkAndShowRemind(next);
}

/// The player left the coin pusher to begin it anew.
void ThemeEntryChecks::check_coin_pusher_round_select(const Next& next)
{
    if (!Ports::CoinPusher::wantsNewRound()) return next();
    // With the choice of games active, its dialog takes over and gets `next`; otherwise the new
    // round begins directly and the chain goes on at once.
    if (Ports::MiniGames::getIsChooseGameActive()) return Ports::MiniGames::openChooseGameDialog(next);
    Ports::CoinPusher::beginNewRound();
    next();
}

void ThemeEntryChecks::check_challenge_auto_pop(const Next& next)
{
    // A fresh player, or a theme without the challenge node, gets no popup.
    if (User::getInstance().isFreshUser() || !Ports::Challenge::hasChallengeNode()) return next();
    Ports::Challenge::autoPopMainDialog(next);
}
