#include "src/Themes/Grimvale/Managers/RoleManager.h"

#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap RoleManager::getExtraEventMap()
{
    using Self = RoleManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(SlotCommonEvents::SPECIAL_TYPE::START, &Self::onSpecialTypeStart),
        on(SlotCommonEvents::BEHAVIOR_STEP::BIG_WIN_EFFECT, &Self::onBigWinEffect),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void RoleManager::onInit()
{
    characters_ = addScenery<Characters>();
}

} // namespace grimvale
