#pragma once

#include <cstdint>

/// The jackpots that every slot theme has in three sizes. Their meters need no server: they rise with the bet
/// and fall back twice in a period of some minutes, at moments that follow from player, theme and size.
namespace CommonJackpot {

/// The player, with the stored server time in seconds and theme of the last fall-back
/// ("theme_common_jp_ts_cache", "theme_common_jp_tid_cache").
struct Player {
    int64_t id = 0;
    int64_t fellBackAt = 0;
    int64_t fellBackIn = 0;
};

struct Meter {
    double value = 0;        // now
    double nextFallBack = 0; // server time in seconds
    double valueThen = 0;    // just before it falls back
    double fallBackValue = 0;
};

/// `jp_type` is 1 for the largest to 3 for the smallest.
Meter getThemeCommonJackpotData(double bet, int jp_type, const Player& player, int64_t themeid = 0);

/// What winning such a jackpot counts on the leaderboard, as the server reckons it.
double getUsualJpRankScore(double bet, double win);

} // namespace CommonJackpot
