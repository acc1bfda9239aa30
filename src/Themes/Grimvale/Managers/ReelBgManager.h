#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/FreeOverlay.h"

namespace grimvale {

/// The frame around the reels, which has the colour of the free games while they run.
class ReelBgManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void showType(int fg_type, bool animated);
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base();
    void onReconnectFree(const Value& data);

    std::vector<FreeOverlay> overlays_;
};

} // namespace grimvale
