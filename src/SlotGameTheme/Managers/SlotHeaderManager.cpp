/*
 * Adds the total win to the user's coins on request, and holds the header's buttons locked from
 * DISABLE_THEME_BUTTONS until either kind of entrance has finished. Paying needs no header, so its
 * handler is registered from the start.
 */
#include "src/SlotGameTheme/Managers/SlotHeaderManager.h"

#include "src/Model/User.h"

namespace Events = SlotCommonEvents;

BaseThemeModule::EventMap SlotHeaderManager::getBaseEventMap()
{
    return {
        on(Events::SET_HEADER, &SlotHeaderManager::onSetHeader),
        on(Events::BEHAVIOR_STEP::ADD_COINS_TO_HEADER, &SlotHeaderManager::onAddCoinsToHeader),
    };
}

void SlotHeaderManager::onSetHeader(const Value& data)
{
    using Self = SlotHeaderManager;
    header_ = data["header"].object<ThemeHeader>();
    // The grouped handlers use header_ unchecked and must not outlive it.
    if (!header_) return unregisterEventGroup("header");
    registerEventMap(
        {
            on(Events::ENTER_THEME_PROCESS::DISABLE_THEME_BUTTONS, &Self::onDisableThemeButtons),
            on(Events::FINISH_ENTER_THEME_NORMAL, &Self::onFinishEnterTheme),
            on(Events::FINISH_ENTER_THEME_RECONNECT, &Self::onFinishEnterTheme),
        },
        "header");
}

void SlotHeaderManager::onAddCoinsToHeader(const Value& data)
{
    // Each event adds the full total, so it must come once per win. The coins are in place before
    // the callback lets the flow go on.
    User::getInstance().addCoins(slotDataManager.getTotalWin());
    data["callback"]();
}
