#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/Moon.h"

namespace grimvale {

/// Moves the moon with the game.
class MoonManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base();
    void onTransitionWheel2Base() { moon_->showBaseMoonState(true); }
    void onReconnectFree(const Value& data);
    void onSpecialTypeStart();
    void onAllReelStop() { moon_->hideWin(); }

    Handle<Moon> moon_;
};

} // namespace grimvale
