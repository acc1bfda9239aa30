#include "src/Themes/Grimvale/Managers/SceneBgManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap SceneBgManager::getExtraEventMap()
{
    using Self = SceneBgManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void SceneBgManager::onInit()
{
    const ThemeHost& host = ThemeHost::getInstance();
    Node& land = host.scene().need("theme_bg");
    land.need("main").setVisible(true);
    forest_.emplace(host, land.need<Sprite>("free"), "free_bg");
}

void SceneBgManager::onTransitionBase2Free(const Value& data)
{
    forest_->setFreeSceneShowState(true, typeOf(data["free_game_data"]));
}

void SceneBgManager::onReconnectFree(const Value& data)
{
    forest_->setFreeSceneShowState(false, typeOf(resumedFreeGame(data)));
}

} // namespace grimvale
