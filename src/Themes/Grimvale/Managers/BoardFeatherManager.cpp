/*
 * Creates the feather scenery at the start and has it play its special animation whenever the
 * special type starts.
 */
#include "src/Themes/Grimvale/Managers/BoardFeatherManager.h"

#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap BoardFeatherManager::getExtraEventMap()
{
    return {on(SlotCommonEvents::SPECIAL_TYPE::START, &BoardFeatherManager::onSpecialTypeStart)};
}

void BoardFeatherManager::onInit()
{
    feather_ = addScenery<BoardFeather>();
}

} // namespace grimvale
