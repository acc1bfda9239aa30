#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

/// The themes that the lobby offers, in the server's order, and the way into them.
class LobbyThemeControl : public Controller, public Single<LobbyThemeControl> {
public:
    LobbyThemeControl();

    /// A record for each theme: `theme_id`, `unlock_level`, and `soon` when it is not released yet.
    Value themeInfo() const;
    void onEnterLobby(const Value& reply);
    /// The theme that is played; -1 in the lobby.
    int currentThemeId() const { return currentThemeId_; }
    void reset() override { currentThemeId_ = -1; }

    static bool isUnlocked(const Value& theme);
    /// Downloads missing packages and opens the theme. A locked or unreleased theme shows a banner instead.
    void enterTheme(int theme_id);

private:
    void open(int theme_id);
    void showUnlocked(int level) const;
    void setCurrentThemeId(int theme_id);

    int currentThemeId_ = -1;
};
