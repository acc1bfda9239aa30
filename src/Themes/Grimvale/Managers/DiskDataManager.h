#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/CounterPanels.h"

namespace grimvale {

/// The four counters above the reels: how many free games each kind will bring. Every bet has its own.
class DiskDataManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void setFreeBonusDisplay();
    void onSpinResult(const Value& reply);
    void onCollectScatter(const Value& data);
    void upFreeBonusCount(int index);
    void resetFreeCount(int index);
    void onTransitionBase2Wheel() { panels_->showDimmer(0); }
    void onScatterFlyingDimmer(const Value& data);
    void onTransitionBase2Free() { panels_->setFreeSceneShowState(true); }
    void onTransitionFree2Base();
    void onReconnectFree() { panels_->setFreeSceneShowState(false); }

    Handle<CounterPanels> panels_;
    Value diskData_; // by bet, as the server last told it
    /// The counts on display. Shares the current bet's record until a newer table arrives, so that a
    /// collected moon is counted in both.
    Value current_;
};

} // namespace grimvale
