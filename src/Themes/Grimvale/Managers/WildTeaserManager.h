#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

#include <array>

namespace grimvale {

/// Sounds when four wild symbols in a row fly by on a reel, and while wild reels turn in free games.
class WildTeaserManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onDestroy() override { stopStackSound(); }

private:
    void onStartSpin(const Value& data);
    void onSymbolRollingUpdate(const Value& data);
    void onSpinResult(const Value& reply);
    void onReelStop(const Value& data);
    void resetReels(bool enabled);
    void stopStackSound();

    struct Reel {
        bool enabled = false;
        int run = 0; // of wild symbols
    };
    std::array<Reel, 5> reels_;
    int lastWildReel_ = 0; // a column; 0: none
};

} // namespace grimvale
