/*
 * Declares the module for the free spin counter, which inherits the moments to show and hide it
 * and adds the start of a spin.
 */
#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/FreeSpinCounter.h"

namespace grimvale {

/// Counts the free spins on the screen.
class FreeCounterManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;
    void showFreeGames(const Value& freeGame, bool isTransition) override;
    void showBaseGame() override { counter_->setFreeSceneHideState(); }

private:
    void onStartSpin();
    void prepare(const Value& freeGame, bool isBeforeEntrance);

    // Made in onInit; the handlers use it without a check.
    Handle<FreeSpinCounter> counter_;
};

} // namespace grimvale
