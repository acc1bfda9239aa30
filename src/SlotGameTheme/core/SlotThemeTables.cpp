/*
 * Reads a theme's data files and derives its paths from the theme's id. loadTables sets the ids
 * first, because the choice of the folder and the sprite names depend on them. Every file passes
 * through withNumberKeys, so lookups by number work at each depth. forgetTables empties the
 * tables, while the ids and the resource path stay.
 */
#include "src/SlotGameTheme/core/SlotThemeTables.h"

#include "engine/core/Text.h"
#include "src/Common/DataFile.h"
#include "src/Common/ThemeIds.h"
#include "src/Ports/SuspensionHeader.h"

#include <stdexcept>

namespace {

/// The events' themes differ in their art alone. Their layouts are there too.
constexpr const char* kTablesOfActivityThemes = "common_theme/reward_game/Config/";

/// The same with numbers for keys that are written as such.
Value withNumberKeys(const Value& table)
{
    if (!table.isTable()) return table;
    Value result = Value::table();
    for (const auto& [key, value] : table.fields()) {
        double number = 0;
        // Text "12" becomes the number 12, while "wild" stays as it is; the values are converted
        // the same way, down to those that are no tables.
        bool isNumber = key.isText() && parseNumber(key.text(), number);
        result.set(isNumber ? Value(number) : key, withNumberKeys(value));
    }
    return result;
}

Value readTable(const std::string& folder, const char* name)
{
    return withNumberKeys(dataFile::read("theme table", folder + name));
}

Value needTable(const std::string& folder, const char* name)
{
    Value table = readTable(folder, name);
    if (!table.isTable()) throw std::runtime_error("no theme without " + folder + name);
    return table;
}

Value optionalTable(const std::string& folder, const char* name)
{
    return dataFile::exists(folder + name) ? readTable(folder, name) : Value::table();
}

} // namespace

bool SlotThemeTables::isRewardTheme() const
{
    return ThemeIds::checkIsRewardThemeID(themeid_) || ThemeIds::checkIsActThemeID2(themeid_);
}

bool SlotThemeTables::isActivityTheme() const
{
    return ThemeIds::checkIsActThemeID(themeid_);
}

// Asks about the base id, unlike the two checks above, which take the id that is played.
bool SlotThemeTables::isZRVThemeGame() const
{
    return ThemeIds::checkIsZRVThemeID(baseThemeid_);
}

bool SlotThemeTables::isRankActivated() const
{
    return !isRewardTheme() && Ports::SuspensionHeader::isEnableNode();
}

std::string SlotThemeTables::getWinEffectPath() const
{
    return isZRVThemeGame() ? "commonEffect/winCoinsEffects/ZRV/" : "commonEffect/winCoinsEffects/default/";
}

void SlotThemeTables::loadTables(int themeid, bool isQuest, const std::string& folder)
{
    themeid_ = themeid;
    baseThemeid_ = ThemeIds::checkThemeID(themeid);
    isQuest_ = isQuest;
    // Without a folder, base id 12002 gives "theme_resource/theme12002/" and
    // "theme_loading/theme12002/Config/". With the folder "demo" they are "demo/" and
    // "demo/Config/".
    std::string theme = folder.empty() ? "theme" + std::to_string(baseThemeid_) : folder;
    themeResourcePath_ = (folder.empty() ? "theme_resource/" : "") + theme + "/";
    std::string own = (folder.empty() ? "theme_loading/" : "") + theme + "/Config/";
    std::string tables = isActivityTheme() ? kTablesOfActivityThemes : own;
    resourceConfig_ = needTable(tables, "ResourceConfig");
    symbolConfig_ = needTable(tables, "SymbolConfig");
    reelConfig_ = needTable(tables, "ReelConfig");
    themeConfig_ = optionalTable(tables, "ThemeConfig");
    // Comes from the theme's own folder even for an activity theme, whose other tables are the
    // shared ones.
    customConfig_ = optionalTable(own, "CustomConfig");
    listSymbolSprites(theme);
}

void SlotThemeTables::forgetTables()
{
    resourceConfig_ = themeConfig_ = symbolConfig_ = reelConfig_ = customConfig_ = symbolSpriteList_ = {};
}

void SlotThemeTables::listSymbolSprites(const std::string& theme)
{
    // Starts from a new table, so no picture of the theme before stays in the list.
    symbolSpriteList_ = Value::table();
    std::string prefix = "#" + themeResourcePath_ + "textures/symbols/" + theme + "_s_";
    for (const Value& key : symbolConfig_["sprite_key_list"].list())
        symbolSpriteList_.set(key, prefix + key.toText() + ".png");
}

bool SlotThemeTables::isFeatureType(int symbolType) const
{
    return symbolConfig_["feature_type_list"].placeOf(symbolType) > 0;
}

int SlotThemeTables::symbolType(const Value& key) const
{
    return static_cast<int>(getSymbolConfig()[key]["type"].integer());
}

Value SlotThemeTables::entry(const Value& table, std::string_view key)
{
    // The fallback is a fresh table that is not stored, so callers can look into it without a
    // check, but what they write there does not reach the configuration.
    Value found = key.empty() ? table : table[key];
    return found.exists() ? found : Value::table();
}
