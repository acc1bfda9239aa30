#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/TipBanners.h"

namespace grimvale {

/// Shows the tips of the game that is played.
class TipManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base() { banners_->setFreeSceneHideState(); }
    void onReconnectFree(const Value& data);

    Handle<TipBanners> banners_;
};

} // namespace grimvale
