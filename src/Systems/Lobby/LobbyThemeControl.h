#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

#include <optional>

/// The themes that the lobby offers, in the server's order, and the way into them.
class LobbyThemeControl : public Controller, public Single<LobbyThemeControl> {
public:
    LobbyThemeControl();

    /// A record for each theme: `theme_id`, and `need_level` unless it is open to all.
    Value themeInfo() const;
    /// The theme's record; null for a theme that the lobby does not offer.
    Value getThemeData(int theme_id) const;
    void onEnterLobby(const Value& reply);
    /// The theme that is played; -1 in the lobby.
    int currentThemeId() const { return currentThemeId_; }
    void reset() override;

    static int idOf(const Value& theme)
    {
        return static_cast<int>(Value(theme["theme_id"].toNumber()).integer());
    }
    /// The path of the theme's small picture.
    static std::string iconOf(int theme_id);
    static bool isUnlocked(const Value& theme);
    /// Downloads missing packages and opens the theme. A locked theme shows a banner instead, and one that
    /// needs a newer application the update dialog. `isHigh`: to the room with high bets.
    void enterTheme(int theme_id, const std::string& from = "lobby", bool isHigh = false);
    /// The same for the theme that the player knows best.
    void enterFavourite();

private:
    static void askForUpdate(int theme_id);
    void showUnlocked(int level);
    void setCurrentThemeId(int theme_id);

    int currentThemeId_ = -1;
    std::optional<int> knownLevel_; // the player knows the themes up to it; unset until the themes arrive
};
