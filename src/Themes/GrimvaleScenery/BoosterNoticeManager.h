#pragma once

#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"

namespace grimvale {

/// Greets a player who has the Zezu Rerez booster with its dialog.
class BoosterNoticeManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override
    {
        return {on(SlotCommonEvents::FINISH_ENTER_THEME_NORMAL, &BoosterNoticeManager::greet)};
    }

private:
    void greet()
    {
        if (Ports::ZezuRerez::getIsThemeGMAvailable(slotDataManager.getThemeId()))
            dispatchEvent(SlotCommonEvents::ZEZU_REREZ::SHOW_DIALOG);
    }
};

} // namespace grimvale
