/*
 * Shows the main background at init and lays the free-game overlay over it by type.
 */
#include "src/Themes/Grimvale/Managers/SceneBgManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

void SceneBgManager::onInit()
{
    const ThemeHost& host = ThemeHost::getInstance();
    Node& land = host.scene().need("theme_bg");
    land.need("main").setVisible(true);
    // Built here rather than with the module, because it needs a sprite out of the scene.
    forest_.emplace(host, land.need<Sprite>("free"), "free_bg");
}

void SceneBgManager::showFreeGames(const Value& freeGame, bool isTransition)
{
    forest_->setFreeSceneShowState(isTransition, typeOf(freeGame));
}

} // namespace grimvale
