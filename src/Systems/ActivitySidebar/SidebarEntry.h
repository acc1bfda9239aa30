#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "src/Controllers/Download/DownloadTypes.h"

#include <optional>

class BaseTipItem;

/// When an icon carries the NEW mark.
struct NewlyOpened {
    /// Under which the server keeps that the player has opened the feature; in a Row, by default the id of
    /// its activity.
    std::string keyFlag = {};
    std::string clearType = "s1"; // "s1": the mark returns each season; "s2": once in a player's life
    bool hideOnLastDay = false;
    double lastDays = 1;
    Vec2 newlyPos = {0, -40};
};

/// One icon that the sidebar may show: a row of the tables in Rows/.
struct SidebarEntry {
    using Test = std::function<bool(const SidebarEntry&)>;
    /// Null when the icon's class is not in this build.
    using Builder = std::function<std::shared_ptr<BaseTipItem>(const SidebarEntry&)>;
    using Packages = std::function<std::vector<Res>()>;

    std::string key; // an activity's name in the registry, or a name of its own
    Test is_show;
    Builder node;
    std::optional<NewlyOpened> newly_opened = {};
    float special_y = 106; // the height of its slot
    /// What must be on the device before the icon is built. Without it, the system package named like the
    /// key.
    Packages downloaded_key = {};
    Test can_collect = {};
    int tid = 1;
};

/// The groups of entries, from the top down. For LL players the adverts come second.
enum class SidebarGroup {
    feature_storage_center_lobby,
    maintain_activity,
    user_back,
    rookie_riches_rush,
    bingo_and_painting,
    hot_deal,
    advertisement,
    collection_stamp,
    winner_union,
    theme_jackpot_boost_theme,
    feature_storage_center_theme,
    theme_jackpot_boost_lobby
};

/// A line that enters rows into a group. Within a group, lines stand in the order of their places.
struct SidebarEntries {
    using Rows = std::vector<SidebarEntry>;
    SidebarEntries(SidebarGroup group, int place, Rows (*rows)());
    /// All entries in the order of display.
    static Rows join(bool isUserLL);
};
