/*
 * Adds the characters to the scenery and subscribes to two bus events, the start of a special type
 * and the big win effect.
 */
#include "src/Themes/Grimvale/Managers/RoleManager.h"

#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap RoleManager::getExtraEventMap()
{
    using Self = RoleManager;
    return {
        on(SlotCommonEvents::SPECIAL_TYPE::START, &Self::onSpecialTypeStart),
        on(SlotCommonEvents::BEHAVIOR_STEP::BIG_WIN_EFFECT, &Self::onBigWinEffect),
    };
}

void RoleManager::onInit()
{
    characters_ = addScenery<Characters>();
}

} // namespace grimvale
