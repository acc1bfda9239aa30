/*
 * Declares the module that keeps the counters in step with bets, spins, the wheel and free games.
 * The short handlers touch the panels alone; those that change numbers go through counts_.
 */
#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/FreeCounts.h"

namespace grimvale {

/// Moves the four counters above the reels with the game.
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
    void onTransitionBase2Wheel() { panels_->showDimmer(0); }
    void onScatterFlyingDimmer(const Value& data);
    void onTransitionBase2Free() { panels_->setFreeSceneShowState(true); }
    void onTransitionFree2Base();
    void onReconnectFree() { panels_->setFreeSceneShowState(false); }

    Handle<CounterPanels> panels_;
    // Empty until onInit, because it needs panels_. Declared after panels_, it is also destroyed
    // before it.
    std::optional<FreeCounts> counts_;
};

} // namespace grimvale
