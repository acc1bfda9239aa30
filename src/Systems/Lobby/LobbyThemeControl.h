#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

/// The themes that the lobby offers, in the server's order, and the way into them.
class LobbyThemeControl : public Controller {
public:
    static LobbyThemeControl& getInstance() { return Singles::get<LobbyThemeControl>(); }

    /// A record for each: `theme_id`; `unlock_level`, from which on it opens; `soon` for those that can only
    /// be looked forward to.
    Value themeInfo() const;
    void onEnterLobby(const Value& reply);

    static bool isUnlocked(const Value& theme);
    /// Fetches what is missing and opens the theme. One that comes later says so.
    void enterTheme(int theme_id);

private:
    friend class Singles;
    LobbyThemeControl();
    void open(int theme_id);
    void showUnlocked(int level) const;
};
