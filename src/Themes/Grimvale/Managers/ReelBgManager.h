#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/ReelFrame.h"

namespace grimvale {

/// Gives the frame of the reels the colour of the game.
class ReelBgManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    void onInit() override;
    void showFreeGames(const Value& freeGame, bool isTransition) override;
    void showBaseGame() override { frame_->setFreeSceneHideState(); }

private:
    Handle<ReelFrame> frame_;
};

} // namespace grimvale
