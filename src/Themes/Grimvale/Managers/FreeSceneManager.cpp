/*
 * Reduces the ways into and out of free games to showFreeGames and showBaseGame. These events sit
 * in the base map, so that a derived class can fill getExtraEventMap without losing them.
 */
#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"

namespace grimvale {

BaseThemeModule::EventMap FreeSceneManager::getBaseEventMap()
{
    using Self = FreeSceneManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void FreeSceneManager::onReconnectFree(const Value& data)
{
    showFreeGames(resumedFreeGame(data), false);
}

} // namespace grimvale
