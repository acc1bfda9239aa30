/*
 * Ends a reward theme: a popup with the total win, then the collect with its rollup, then the
 * exit. exit() can be asked for before the server has answered the collect; it then only notes the
 * type in pendingExitType_, and onCollectCoinsBack() calls it again. needWaitForCollectCoins_
 * decides between the two.
 */
#include "src/SlotGameTheme/Managers/SlotRewardThemeManager.h"

#include "src/Common/ThemeIds.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Theme.h"
#include "src/UI/Popup/PopupController.h"

namespace Events = SlotCommonEvents;

BaseThemeModule::EventMap SlotRewardThemeManager::getBaseEventMap()
{
    // Were the flag raised after the request, a quick reply would clear it first, and the exit
    // would wait for a reply already used up.
    constexpr int kBeforeRequest = 11000; // the request leaves in another listener
    return {
        on(Events::BEHAVIOR_STEP::COLLECT_COINS, &SlotRewardThemeManager::onCollectCoins, kBeforeRequest),
        on(Events::ON_COLLECT_COINS_BACK, &SlotRewardThemeManager::onCollectCoinsBack),
        on(Events::COLLECT_REWARD_THEME, &SlotRewardThemeManager::collectRewardThemeCommon),
    };
}

void SlotRewardThemeManager::onCollectCoins()
{
    if (slotDataManager.isSpecialTheme()) needWaitForCollectCoins_ = true;
}

void SlotRewardThemeManager::onCollectCoinsBack()
{
    if (!slotDataManager.isSpecialTheme()) return;
    needWaitForCollectCoins_ = false;
    if (pendingExitType_ != EXIT_TYPE::NONE) exit(pendingExitType_);
}

/// The footer then counts up from nothing to the whole win.
void SlotRewardThemeManager::collectRewardThemeCommon()
{
    slotDataManager.setCurrentWin(0);
    const char* popup = ThemeIds::checkIsActThemeID2(slotDataManager.getThemeId())
                            ? "rookie_riches_rush_theme_collect"
                            : "quest_theme_collect_dialog";
    // The popup can outlive the module, so the handle is tested when the popup calls back and
    // again when the rollup ends.
    auto collect = [self = Handle<SlotRewardThemeManager>(*this)] {
        if (!self || self->isDestroyed()) return;
        self->dispatchEvent(Events::BEHAVIOR_STEP::COLLECT_COINS, {{"collect_type", 0}});
        auto leave = [self] {
            if (self && !self->isDestroyed())
                self->exit(self->slotDataManager.isActivityTheme() ? EXIT_TYPE::ACTIVITY : EXIT_TYPE::REWARD);
        };
        self->dispatchEvent(Events::BEHAVIOR_STEP::BASE_ROLLUP,
                            {{"callback", callable(Once<>(leave, leave))}});
    };
    PopupController::getInstance().popupDialogDirectly(popup, {{"total_win", slotDataManager.getTotalWin()}},
                                                       {[collect](const Value&) { collect(); }, collect});
}

/// The player sees his coins arrive before he leaves.
void SlotRewardThemeManager::exit(EXIT_TYPE type)
{
    constexpr double kPause = 1.5;
    bool isActivity = type == EXIT_TYPE::ACTIVITY;
    // Example: exit(ACTIVITY) while waiting stores ACTIVITY and puts up the mark; the reply lowers
    // the flag and calls exit(ACTIVITY) again, which now stores NONE, so a later reply does not
    // start a second exit.
    pendingExitType_ = needWaitForCollectCoins_ ? type : EXIT_TYPE::NONE;
    if (needWaitForCollectCoins_) {
        if (isActivity && !loading_) loading_.emplace();
        return;
    }
    loading_.reset();
    dispatchEvent(Events::BEHAVIOR_STEP::ADD_COINS_TO_HEADER);
    delayCallBack(kPause, [this, isActivity] {
        notifyRewardThemeExit();
        // The custom way replaces allowQuit(), so it must lead out of the theme itself.
        if (isActivity && customExitFunc) return customExitFunc();
        allowQuit();
    });
}

void SlotRewardThemeManager::notifyRewardThemeExit() const
{
    int theme = slotDataManager.getThemeId();
    if (ThemeIds::checkIsActThemeID2(theme))
        EventCenter::pushEvent(EVENTNAMES::THEME::ON_REWARD_THEME_EXIT,
                               {{"themeid", theme}, {"from", Ports::Theme::enterFrom()}});
}

void SlotRewardThemeManager::allowQuit()
{
    EventCenter::pushEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME);
}
