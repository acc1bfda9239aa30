#include "src/Themes/Grimvale/Managers/ReelBgManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap ReelBgManager::getExtraEventMap()
{
    using Self = ReelBgManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void ReelBgManager::onInit()
{
    frame_ = addScenery<ReelFrame>();
}

void ReelBgManager::onTransitionBase2Free(const Value& data)
{
    frame_->setFreeSceneShowState(true, typeOf(data["free_game_data"]));
}

void ReelBgManager::onReconnectFree(const Value& data)
{
    frame_->setFreeSceneShowState(false, typeOf(resumedFreeGame(data)));
}

} // namespace grimvale
