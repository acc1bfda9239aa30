#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/TipBanners.h"

namespace grimvale {

/// Shows the tips of the game that is played.
class TipManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    void onInit() override;
    void showFreeGames(const Value& freeGame, bool isTransition) override;
    void showBaseGame() override { banners_->setFreeSceneHideState(); }

private:
    Handle<TipBanners> banners_;
};

} // namespace grimvale
