#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

namespace grimvale {

/// Base of what looks different in free games.
class FreeSceneManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getBaseEventMap() override;
    /// `isTransition` is false for a player who has come back to them.
    virtual void showFreeGames(const Value& freeGame, bool isTransition) = 0;
    virtual void showBaseGame() = 0;

private:
    void onTransitionBase2Free(const Value& data) { showFreeGames(data["free_game_data"], true); }
    void onTransitionFree2Base() { showBaseGame(); }
    void onReconnectFree(const Value& data);
};

} // namespace grimvale
