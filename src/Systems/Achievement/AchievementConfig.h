#pragma once

#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Controllers/Download/DownloadTypes.h"

/// The fixed tables of the achievements' client side. The token store's lists are in the definitions.
namespace AchievementConfig {

inline constexpr const char* kBase = "achievement_base";
inline constexpr const char* kAchievedPop = "achievement_achieved_pop";
inline constexpr const char* kProfileCard = "profile_card";
/// Followed by the theme's id.
inline constexpr const char* kThemeIcons = "achievement_icon_slots_theme";

/// These wear a "new" badge until the player has seen them.
inline constexpr AchievementId kNew[] = {{AchievementCategory::Hidden, 60},
                                         {AchievementCategory::Hidden, 61},
                                         {AchievementCategory::Events, 44},
                                         {AchievementCategory::Events, 45},
                                         {AchievementCategory::Events, 46}};

/// The player's level from which the packages are fetched.
inline constexpr int kPreloadLevel = 90;

struct Package {
    std::string name;
    std::vector<std::string> dependencies;
    /// The package is fetched in the lobby and at a level-up from this level on; 0: only when it is needed.
    int download_start_level = 0;
    DOWNLOAD_PRIORITY priority = DOWNLOAD_PRIORITY::PRELOAD;
};
// A dependency comes before the packages that need it.
// clang-format off
inline const Package resource[] = {
    {kProfileCard, {}, kPreloadLevel, DOWNLOAD_PRIORITY::NORMAL},
    {kBase, {kProfileCard}, kPreloadLevel, DOWNLOAD_PRIORITY::NORMAL},
    {kAchievedPop, {kBase}, kPreloadLevel, DOWNLOAD_PRIORITY::NORMAL},
    {"achievement_icon_career", {}, AchievementDefinitions::kUnlockLevel},
    {"achievement_icon_event", {}, AchievementDefinitions::kUnlockLevel},
    {"achievement_icon_hidden", {}},
    {"titles", {}},
};

struct PopupRow {
    std::string key, download_key;
    std::vector<std::string> extra_download_keys = {};
};
inline const PopupRow popupConfig[] = {
    {"achievement_main", kBase},
    {"achievement_personal_center", kProfileCard, {kBase, "profile"}},
    {"achievement_edit_dialog", kProfileCard, {kBase}},
    {"achievement_store_dialog", kBase},
    {"achievement_store_collect_dialog", kBase},
    {"achievement_rule_dialog", kBase, {"game_boards", "activity_common"}},
    {"achievement_finish_dialog", kAchievedPop},
    {"achievement_collect_title_dialog", kBase, {"titles"}},
};
// clang-format on

} // namespace AchievementConfig
