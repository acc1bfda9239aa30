/*
 * Shows the moon that fits the moment: one for the free type during free games, the base moon
 * after them or after the wheel, and a win display from the start of the special type until all
 * reels have stopped.
 */
#include "src/Themes/Grimvale/Managers/MoonManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap MoonManager::getExtraEventMap()
{
    using Self = MoonManager;
    return {
        on(SlotCommonEvents::SPECIAL_TYPE::START, &Self::onSpecialTypeStart),
        on(SlotCommonEvents::ON_ALL_REEL_STOP, &Self::onAllReelStop),
        on(ThemeEvents::ON_TRANSITION_WHEEL2BASE, &Self::onTransitionWheel2Base),
    };
}

void MoonManager::onInit()
{
    moon_ = addScenery<Moon>();
}

void MoonManager::showFreeGames(const Value& freeGame, bool isTransition)
{
    moon_->setFreeSceneShowState(isTransition, typeOf(freeGame));
}

void MoonManager::showBaseGame()
{
    // The free look is taken off before the base moon comes back.
    moon_->setFreeSceneHideState();
    moon_->showBaseMoonState(true);
}

void MoonManager::onSpecialTypeStart()
{
    // The state goes along with the type, since the event can come in paid and in free spins.
    moon_->showWin(slotDataManager.getFreeGameState(), slotDataManager.getFreeType());
}

} // namespace grimvale
