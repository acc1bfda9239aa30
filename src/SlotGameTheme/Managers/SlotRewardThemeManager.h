#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/UI/LoadingMark.h"

namespace EVENTNAMES::THEME {
/// {themeid, from}: a reward theme is about to be left.
inline constexpr const char* ON_REWARD_THEME_EXIT = "THEME.ON_REWARD_THEME_EXIT";
} // namespace EVENTNAMES::THEME

/// Ends the themes that are no game of the lobby but the prize of an event or a quest: shows what their free
/// games have won, has it paid, and leaves, but never before the server has answered.
class SlotRewardThemeManager : public BaseThemeModule {
public:
    static constexpr const char* kKey = "rewardThemeManager";

    using BaseThemeModule::BaseThemeModule;

    /// In an event's theme: takes the place of the usual way to the lobby.
    std::function<void()> customExitFunc;

    void collectRewardThemeCommon();
    void handleRewardThemeExit() { exit(EXIT_TYPE::REWARD); }
    /// The same for an event's theme: it covers the screen while it has to wait.
    void handleActivityThemeExit() { exit(EXIT_TYPE::ACTIVITY); }
    void notifyRewardThemeExit() const;

    bool getWaitForCollectCoins() const { return needWaitForCollectCoins_; }
    void setWaitForCollectCoins(bool need_wait) { needWaitForCollectCoins_ = need_wait; }

protected:
    EventMap getBaseEventMap() override;
    void onDestroy() override { loading_.reset(); }

private:
    enum class EXIT_TYPE { NONE, REWARD, ACTIVITY };

    void onCollectCoins();
    void onCollectCoinsBack();
    void exit(EXIT_TYPE type);
    static void allowQuit();

    bool needWaitForCollectCoins_ = false;
    std::optional<LoadingMark> loading_;
    EXIT_TYPE pendingExitType_ = EXIT_TYPE::NONE;
};
