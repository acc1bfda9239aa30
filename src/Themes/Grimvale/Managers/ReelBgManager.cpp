/*
 * Adds the reel frame to the scenery at init, then shows it in the look of the free game's type.
 */
#include "src/Themes/Grimvale/Managers/ReelBgManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

void ReelBgManager::onInit()
{
    frame_ = addScenery<ReelFrame>();
}

void ReelBgManager::showFreeGames(const Value& freeGame, bool isTransition)
{
    frame_->setFreeSceneShowState(isTransition, typeOf(freeGame));
}

} // namespace grimvale
