#pragma once

#include "src/Model/Database.h"

/// What must survive a closed application on the device itself: unfinished games and what themes keep.
class LoginSavedGames {
public:
    /// Stored per player. A null Value clears the entry; a missing entry reads as null.
    void saveBonus(int themeId, const Value& data) { set("bonus_game_data", themeId, data); }
    Value getBonus(int themeId) const { return get("bonus_game_data", themeId); }
    void saveThemeSpecialData(int themeId, const Value& data) { set("theme_special_data", themeId, data); }
    Value getThemeSpecialData(int themeId) const { return get("theme_special_data", themeId); }

    /// Shared by all players of the device.
    void savePick(int themeId, const Value& data) { database_.set(pickKey(themeId), data); }
    Value getPick(int themeId) const { return database_.get(pickKey(themeId)); }
    void saveDiziRarar(const Value& spinIndex) { database_.set("spin_index", spinIndex); }
    void SavePlayedThemes(const Value& list);
    Value loadPlayedThemes() const { return database_.get("theme_list_data", Value::table()); }
    void clearPlayedThemes() { SavePlayedThemes(Value::table()); }

    /// Entries of other features under keys of their own.
    void saveDBWithKey(std::string_view key, const Value& data) { database_.set(key, data); }
    Value getDBWithKey(std::string_view key) const { return database_.get(key); }

private:
    static std::string pickKey(int themeId) { return "pick_game_data" + std::to_string(themeId); }
    void set(const char* prefix, int themeId, const Value& data);
    Value get(const char* prefix, int themeId) const;

    Database database_{"dizirarar.db"};
};
