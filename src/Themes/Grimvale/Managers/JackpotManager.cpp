/*
 * Adds the grand panel to the framework's jackpot meter and drives its effects from the wheel's
 * popup event.
 */
#include "src/Themes/Grimvale/Managers/JackpotManager.h"

#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap JackpotManager::getExtraEventMap()
{
    return {on(ThemeEvents::ON_WHEEL_GRAND_POPUP, &JackpotManager::onWheelGrandPopup)};
}

void JackpotManager::onInit()
{
    SlotJackpotManager::onInit();
    panel_ = addScenery<GrandPanel>();
}

void JackpotManager::onWheelGrandPopup(const Value& data)
{
    // The states exclude each other, and an unknown one does nothing. Only create_particle needs
    // the particle_file.
    std::string state = data["state"].text();
    if (state == "create_particle") panel_->showParticle(data["particle_file"].text());
    if (state == "play_text_loop") panel_->pulseText();
    if (state == "stop") panel_->stopEffects();
}

} // namespace grimvale
