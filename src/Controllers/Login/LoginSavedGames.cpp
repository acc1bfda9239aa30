/*
 * Keeps unfinished games and theme data in a local database, under keys made of prefix, theme id
 * and, once known, the player's id.
 */
#include "src/Controllers/Login/LoginSavedGames.h"

#include "src/Model/User.h"

namespace {

std::string ownKey(const char* prefix, int themeId)
{
    const User& user = User::getInstance();
    return prefix + std::to_string(themeId) + (user.hasUserID() ? std::to_string(user.getUserID()) : "");
}

} // namespace

void LoginSavedGames::set(const char* prefix, int themeId, const Value& data)
{
    database_.set(ownKey(prefix, themeId), data);
}

Value LoginSavedGames::get(const char* prefix, int themeId) const
{
    return database_.get(ownKey(prefix, themeId));
}

void LoginSavedGames::SavePlayedThemes(const Value& list)
{
    // A missing list leaves the saved one untouched; an empty table replaces it.
    if (list.exists()) database_.set("theme_list_data", list);
}
