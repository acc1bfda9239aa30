#pragma once

#include "engine/core/Value.h"

/// The card season: its number, its task and the lines that open during it. A base of CollectionControl.
class CollectionSeason {
public:
    /// When a line opens, in seconds, and that day as "month/day/year". 0 and empty for none.
    struct Opening {
        double open_ts = 0;
        std::string open_date;
    };

    static int getSeason();
    static int getSkinID() { return getSeason(); }
    /// As players read it: it goes on when the album no longer grows, and getSeason() stays the same.
    static int getShownNumber();
    /// The key, "_" and the skin's id; by default the package of the album's skin.
    static std::string getSeasonResourceKey(const std::string& key = "collection_main_season");
    /// Points buy in the store in this season, instead of gifts.
    static bool isShopSeason();
    /// The season's end.
    static double getSeasonTs();

    // --- The task, and prizes ---
    /// {mission_round, prize, normal_current, normal_target, gold_current, gold_target, extra_rate, end_ts}.
    static Value getSeasonTask();
    static int getRound();
    static bool isSeasonOpen() { return !getSeasonTask().empty(); }
    static bool isSeasonCompleted() { return getRound() == -1; }
    static double getWtMulti();
    /// Without the task's `extra_rate`.
    static double getTaskCoins();
    /// The same for every set.
    static double getSetCoins();

    // --- The fixed schedule ---
    /// The season's four openings, 14 days apart.
    static std::vector<Opening> getSeasonOpenInfo();
    /// Those still ahead, in pairs that share a time.
    static std::vector<Opening> getPreviewOpenInfo();
    static int getShowPreviewCount();
    /// For a line that the server has not scheduled.
    static double getSetOpenTs(int set_idx);

    // --- The new lines that the server has scheduled, past and future ---
    /// The index of each line's last set, ascending.
    static std::vector<int> getNewSet();
    /// `index` counts these lines from 1.
    static Opening getOpenInfo(int index);
    /// The sets before these lines.
    static int getOldSetCount();
    /// How many of these lines have opened.
    static int getNewSetState();
    static bool isHasNewSet() { return getNewSetState() > 0; }
    /// Whether the player has been in the album since the latest of them opened.
    static bool isEnterNewSet();
    static void markNewSetEntered();
};
