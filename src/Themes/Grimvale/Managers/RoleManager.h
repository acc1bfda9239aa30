#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/Characters.h"

namespace grimvale {

/// Lets the characters beside the reels take part in the game.
class RoleManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free() { characters_->setFreeSceneShowState(true); }
    void onTransitionFree2Base() { characters_->setFreeSceneHideState(); }
    void onReconnectFree() { characters_->setFreeSceneShowState(false); }
    void onSpecialTypeStart() { characters_->playAnticipation(true); }
    void onBigWinEffect() { characters_->playAnticipation(false); }

    Handle<Characters> characters_;
};

} // namespace grimvale
