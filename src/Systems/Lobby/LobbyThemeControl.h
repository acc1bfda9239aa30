#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

/// The themes that the lobby offers, in the server's order, and the way into them.
class LobbyThemeControl : public Controller, public Single<LobbyThemeControl> {
public:
    LobbyThemeControl();

    /// A record for each: `theme_id`; `unlock_level`, from which on it opens; `soon` for those that can only
    /// be looked forward to.
    Value themeInfo() const;
    void onEnterLobby(const Value& reply);
    /// The theme that is played; -1 in the lobby.
    int currentThemeId() const { return currentThemeId_; }
    void reset() override { currentThemeId_ = -1; }

    static bool isUnlocked(const Value& theme);
    /// Fetches what is missing and opens the theme. One that comes later says so.
    void enterTheme(int theme_id);

private:
    void open(int theme_id);
    void showUnlocked(int level) const;
    void setCurrentThemeId(int theme_id);

    int currentThemeId_ = -1;
};
