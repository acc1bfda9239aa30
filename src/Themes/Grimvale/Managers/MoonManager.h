/*
 * Declares the module that moves the moon, with free games handled through the inherited hooks and
 * the wheel and the reels through its own events.
 */
#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/Moon.h"

namespace grimvale {

/// Moves the moon with the game.
class MoonManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;
    void showFreeGames(const Value& freeGame, bool isTransition) override;
    void showBaseGame() override;

private:
    void onTransitionWheel2Base() { moon_->showBaseMoonState(true); }
    void onSpecialTypeStart();
    void onAllReelStop() { moon_->hideWin(); }

    // Made in onInit, before which no handler may run.
    Handle<Moon> moon_;
};

} // namespace grimvale
