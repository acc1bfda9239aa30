#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/ReelFrame.h"

namespace grimvale {

/// Gives the frame of the reels the colour of the game.
class ReelBgManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Free(const Value& data);
    void onTransitionFree2Base() { frame_->setFreeSceneHideState(); }
    void onReconnectFree(const Value& data);

    Handle<ReelFrame> frame_;
};

} // namespace grimvale
