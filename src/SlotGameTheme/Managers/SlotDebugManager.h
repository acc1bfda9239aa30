#pragma once

#include "engine/text/Label.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// Compares the player's coins with what the server last said, at the start of each paid spin, and reports
/// differences that stay. Debug runs also see them on the screen.
class SlotDebugManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getBaseEventMap() override;

private:
    void onStartSpin(const Value& data);
    void checkSpinCoins();
    void reportFirstSpin() const;
    void showDifference(double server, double local);

    int errorCount_ = 0; // paid spins in a row
    Handle<Label> alert_;
};
