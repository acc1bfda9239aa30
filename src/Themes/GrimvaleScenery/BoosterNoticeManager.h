#pragma once

#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"

namespace grimvale {

/// Greets a player who has the Zezu Rerez booster with its dialog, and clears the reels of it for a spin.
class BoosterNoticeManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override
    {
        return {on(SlotCommonEvents::FINISH_ENTER_THEME_NORMAL, &BoosterNoticeManager::greet),
                on(SlotCommonEvents::START_SPIN, &BoosterNoticeManager::clearReels)};
    }

private:
    void greet()
    {
        if (Ports::ZezuRerez::getIsThemeGMAvailable(slotDataManager.getThemeId()))
            dispatchEvent(SlotCommonEvents::ZEZU_REREZ::SHOW_DIALOG);
    }
    void clearReels() { dispatchEvent(SlotCommonEvents::ZEZU_REREZ::CLOSE_DIALOG); }
};

} // namespace grimvale
