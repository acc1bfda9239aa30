#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/FreeOverlay.h"

namespace grimvale {

/// The land behind everything: the village, and in free games the forest.
class SceneBgManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base() { forest_->setFreeSceneHideState(); }
    void onReconnectFree(const Value& data);

    std::optional<FreeOverlay> forest_;
};

} // namespace grimvale
