#include "src/Themes/Grimvale/Managers/JackpotManager.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/Grimvale/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap JackpotManager::getExtraEventMap()
{
    return {on(ThemeEvents::ON_WHEEL_GRAND_POPUP, &JackpotManager::onWheelGrandPopup)};
}

void JackpotManager::onInit()
{
    SlotJackpotManager::onInit();
    panel_ = addScenery<GrandPanel>();
    adaptTopLogo();
    auto resized = [this](const Value&) {
        delayCallBack(0, [this] { adaptTopLogo(); }); // the view fits first
    };
    for (const char* event :
         {EVENTNAMES::SYSTEM::SCREEN_RESIZE, EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED})
        EventCenter::registerObjectEvent(event, resized, *this);
}

void JackpotManager::adaptTopLogo()
{
    if (Value fit = slotUIManager.getMainViewAdaptInfo())
        panel_->adaptTopLogo(fit["theme_top_distance"].number());
}

void JackpotManager::onWheelGrandPopup(const Value& data)
{
    std::string state = data["state"].text();
    if (state == "create_particle") panel_->showParticle(data["particle_file"].text());
    if (state == "play_text_loop") panel_->pulseText();
    if (state == "stop") panel_->stopEffects();
}

} // namespace grimvale
