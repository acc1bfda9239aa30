#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/SlotGameTheme/core/ThemeHeader.h"

/// Pays what was won into the player's coins, and locks the header while the theme is entered.
class SlotHeaderManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getBaseEventMap() override;

private:
    void onSetHeader(const Value& data);
    void onDisableThemeButtons() { header_->lockHeaderButtons(true); }
    void onFinishEnterTheme() { header_->lockHeaderButtons(false); }
    void onAddCoinsToHeader(const Value& data);

    Handle<ThemeHeader> header_;
};
