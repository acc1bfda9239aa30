#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/FreeSpinCounter.h"

namespace grimvale {

/// Counts the free spins on the screen.
class FreeCounterManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base() { counter_->setFreeSceneHideState(); }
    void onReconnectFree(const Value& data);
    void onStartSpin();
    void prepare(const Value& freeGame, bool isBeforeEntrance);

    Handle<FreeSpinCounter> counter_;
};

} // namespace grimvale
