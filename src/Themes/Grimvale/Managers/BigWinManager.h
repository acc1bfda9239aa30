#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/BigWinHowl.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

/// Lets the game wait while a big win is announced.
class BigWinManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onDestroy() override;

private:
    void onBigWinEffect(const Value& data);

    BigWinHowl howl_{ThemeHost::getInstance()};
};

} // namespace grimvale
