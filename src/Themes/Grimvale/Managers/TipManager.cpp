/*
 * Adds the tip banners to the scenery and hands them the whole free-game record, not just its
 * type.
 */
#include "src/Themes/Grimvale/Managers/TipManager.h"

#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

void TipManager::onInit()
{
    banners_ = addScenery<TipBanners>();
}

void TipManager::showFreeGames(const Value& freeGame, bool isTransition)
{
    banners_->setFreeSceneShowState(isTransition, freeGame);
}

} // namespace grimvale
