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
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
        on(ThemeEvents::ON_TRANSITION_WHEEL2BASE, &Self::onTransitionWheel2Base),
    };
}

void MoonManager::onInit()
{
    moon_ = addScenery<Moon>();
}

void MoonManager::onTransitionBase2Free(const Value& data)
{
    moon_->setFreeSceneShowState(true, typeOf(data["free_game_data"]));
}

void MoonManager::onTransitionFree2Base()
{
    moon_->setFreeSceneHideState();
    moon_->showBaseMoonState(true);
}

void MoonManager::onReconnectFree(const Value& data)
{
    moon_->setFreeSceneShowState(false, typeOf(resumedFreeGame(data)));
}

void MoonManager::onSpecialTypeStart()
{
    moon_->showWin(slotDataManager.getFreeGameState(), slotDataManager.getFreeType());
}

} // namespace grimvale
