#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/FreeOverlay.h"

namespace grimvale {

/// The land behind everything: the village, and in free games the forest.
class SceneBgManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    void onInit() override;
    void showFreeGames(const Value& freeGame, bool isTransition) override;
    void showBaseGame() override { forest_->setFreeSceneHideState(); }

private:
    std::optional<FreeOverlay> forest_;
};

} // namespace grimvale
