#pragma once

#include <string_view>

/// What the client knows of slot themes by itself. The server says which of them the player finds in the
/// lobby.
struct ThemeEntry {
    int theme_id;
    const char* name;
    const char* resourceId; // of its pictures: "lobby/nopack/poster_<resourceId>.png"
    int year = 2023;        // of the supplier's logo on its loading screen
    double basebet = 10'000;
    int useThemeID = 0; // the id by which the server knows it, when that is another one
};

inline constexpr ThemeEntry THEME_LIST[] = {
    {12002, "Grimvale", "12002"},
};

/// Null for a theme that this build does not know.
constexpr const ThemeEntry* findTheme(int theme_id)
{
    for (const ThemeEntry& theme : THEME_LIST)
        if (theme.theme_id == theme_id) return &theme;
    return nullptr;
}
