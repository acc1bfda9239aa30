#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/BoardFeather.h"

namespace grimvale {

/// Ruffles the feathers on the frame when a good result comes.
class BoardFeatherManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onSpecialTypeStart() { feather_->playSpecial(); }

    Handle<BoardFeather> feather_;
};

} // namespace grimvale
