#include "src/Themes/Grimvale/Managers/TipManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap TipManager::getExtraEventMap()
{
    using Self = TipManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void TipManager::onInit()
{
    banners_ = addScenery<TipBanners>();
}

void TipManager::onTransitionBase2Free(const Value& data)
{
    banners_->setFreeSceneShowState(true, data["free_game_data"]);
}

void TipManager::onReconnectFree(const Value& data)
{
    banners_->setFreeSceneShowState(false, resumedFreeGame(data));
}

} // namespace grimvale
