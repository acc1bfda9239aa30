#pragma once

#include <cstdint>

/// The jackpots that every slot theme has in three sizes. Their meters need no server: they rise with the bet
/// and fall back twice in a period of some minutes, at moments that follow from player, theme and size.
namespace CommonJackpot {

struct Meter {
    double value = 0;        // now
    double nextFallBack = 0; // server time in seconds
    double valueThen = 0;    // just before it falls back
    double fallBackValue = 0;
};

/// `jp_type` is 1 for the largest to 3 for the smallest. A fall-back that is recorded for the signed-in
/// player in this theme and period replaces the computed one.
Meter getThemeCommonJackpotData(double bet, int jp_type, int64_t themeid = 0);

/// What winning such a jackpot counts on the leaderboard, as the server reckons it.
double getUsualJpRankScore(double bet, double win);

} // namespace CommonJackpot
