/*
 * Declares the module that feeds spin events to a teaser it owns by value.
 */
#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"
#include "src/Themes/GrimvaleScenery/WildTeaser.h"

namespace grimvale {

/// Lets wild symbols be heard that fly by.
class WildTeaserManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    // A stack sound still playing would otherwise outlast the module.
    void onDestroy() override { teaser_.stopStackSound(); }

private:
    void onStartSpin(const Value& data);
    void onSymbolRollingUpdate(const Value& data);
    void onSpinResult(const Value& reply);
    void onReelStop(const Value& data);

    // Made together with the module, so the host is fetched before onInit() runs.
    WildTeaser teaser_{ThemeHost::getInstance()};
};

} // namespace grimvale
