#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// Sends a theme's spins and collected features to the server, and brings the replies to the theme.
class SlotProtocolManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    /// Sends an analytics record of a moment that the theme finds noteworthy.
    void sendThemeSplunkInfo(const std::string& msg = "") const;

protected:
    EventMap getBaseEventMap() override;
    void onDestroy() override;

private:
    void onLoadingTheme();
    void onStartSpin(const Value& data);
    void onCollectCoins(const Value& data);
    /// Sends a request, which is kept for resending until its reply comes.
    void send(const char* command, const Value& request) const;

    void oncmd(const std::string& command, const Value& data);
    void onSpin(const Value& reply);
    void onCollected(const Value& reply);
    void refuse(const Value& result);
    void leave();
    void sendSpinFeatureRecord(const std::string& command, const Value& data) const;
    Value themeRecord(int aid, const char* current, const std::string& msg) const;

    bool isSpinAsked_ = false;
    Value collectCoinsCallback_; // of the step that waits for the reply
};
