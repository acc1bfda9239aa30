#pragma once

#include "engine/core/Value.h"

#include <string>

/// Which theme is played, and the tables of its package.
///
/// They are data files in "theme_loading/theme12002/Config". Where a table has numbers for keys, the file
/// writes them as text.
class SlotThemeTables {
public:
    /// 0 when no theme was entered yet.
    int getThemeId() const { return themeid_; }
    /// The theme whose files a variant uses.
    int getThemeBaseId() const { return baseThemeid_; }
    bool isQuestTheme() const { return isQuest_; }
    bool isRewardTheme() const;
    bool isActivityTheme() const;
    bool isSpecialTheme() const { return isRewardTheme() || isActivityTheme(); }
    /// Whether this is a third-party theme.
    bool isZRVThemeGame() const;
    /// The main view keeps room for the bar of ranks.
    bool isRankActivated() const;

    /// "theme_resource/theme12002/"
    const std::string& getThemeResourcePath() const { return themeResourcePath_; }
    std::string getWinEffectPath() const;
    /// Lists of the theme's files, and its animations.
    const Value& getResourceConfig() const { return resourceConfig_; }
    /// Symbols by key.
    Value getSymbolConfig() const { return symbolConfig_["all_symbol_list"]; }
    /// Pictures by symbol key.
    const Value& getSymbolSpriteList() const { return symbolSpriteList_; }
    const Value& getReelConfig() const { return reelConfig_; }
    /// An entry, or the whole table. What is missing reads as an empty one.
    Value getThemeConfig(std::string_view key = "") const { return entry(themeConfig_, key); }
    Value getCustomConfig(std::string_view key = "") const { return entry(customConfig_, key); }

protected:
    /// Throws when the theme lacks a table that it can't do without. A theme without packages of its own lies
    /// in the folder.
    void loadTables(int themeid, bool isQuest, const std::string& folder);
    /// Drops the tables but keeps the theme's id.
    void forgetTables();
    bool isFeatureType(int symbolType) const;
    int symbolType(const Value& key) const;

private:
    static Value entry(const Value& table, std::string_view key);
    void listSymbolSprites(const std::string& theme);

    int themeid_ = 0, baseThemeid_ = 0;
    bool isQuest_ = false;
    std::string themeResourcePath_;
    Value resourceConfig_, themeConfig_, symbolConfig_, reelConfig_, customConfig_, symbolSpriteList_;
};
