#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

namespace grimvale {

/// The moment before a big win is shown: a bell, a howl, and the reels tremble.
class BigWinManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onDestroy() override;

private:
    void onBigWinEffect(const Value& data);
    void howl();

    int howl_ = 1; // the next of four
};

} // namespace grimvale
