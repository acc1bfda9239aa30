/*
 * Computes jackpot meters from the clock and scores for wins. Time is cut into periods whose
 * length and middle fall-back follow from player, theme and size, so the same inputs give the same
 * meter at any call. A fall-back recorded in libMM can take the place of the computed one.
 */
#include "src/HControllers/CommonJackpot.h"

#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"

#include <cmath>
#include <iterator>
#include <stdexcept>

namespace {

struct Range {
    double reset, most; // in bets
};
constexpr Range kSizes[] = {{10000, 12000}, {5000, 6000}, {2000, 2400}};

struct BetLevel {
    double dollars, score;
};
// Must stay in ascending order of dollars, as scoreOfBet takes the first level above the bet.
constexpr BetLevel kBetLevels[] = {{1, 1}, {3, 5}, {8, 20}, {20, 80}, {50, 300}, {120, 1000}};

/// Between the levels in proportion; a bet below the first counts as its dollars.
double scoreOfBet(double dollars)
{
    if (dollars < kBetLevels[0].dollars) return dollars;
    for (size_t i = 1; i < std::size(kBetLevels); ++i) {
        const BetLevel &low = kBetLevels[i - 1], &high = kBetLevels[i];
        if (dollars >= high.dollars) continue;
        // For 5 dollars, between 3 and 8: 5 + 2 * 15 / 5 = 11.
        return low.score + (dollars - low.dollars) * (high.score - low.score) / (high.dollars - low.dollars);
    }
    return std::rbegin(kBetLevels)->score;
}

} // namespace

CommonJackpot::Meter CommonJackpot::getThemeCommonJackpotData(double bet, int jp_type, int64_t themeid)
{
    if (jp_type < 1 || jp_type > 3) throw std::invalid_argument("there is no jackpot of this size");
    int64_t seed = themeid * 7000000 + User::getInstance().getUserID() * 1000000;
    // With a seed of 0 or more, a period lasts 300 to 499 seconds.
    double period = static_cast<double>((seed + (jp_type - 1) * 3000000) % 32767 % 200 + 300);
    double now = ServerClock::getNewServerTime() / 1000;
    double number = std::floor(now / period), start = number * period, end = start + period;
    double chance = static_cast<double>((seed + static_cast<int64_t>(number) * 3000000) % 32767);
    // The middle lies between 0.2 and 0.8 of the period, for 400 s from 80 to 320 s after its
    // start.
    double middle = start + std::fmod(chance, 0.6 * period) + 0.2 * period;

    double fellBack = now > middle ? middle : start, next = now > middle ? end : middle;
    double recorded = static_cast<double>(libMM::getIntegerForKey("theme_common_jp_ts_cache"));
    int64_t recordedIn = libMM::getIntegerForKey("theme_common_jp_tid_cache");
    if (themeid > 0 && recordedIn == themeid && recorded >= start && recorded <= now) {
        fellBack = recorded;
        next = end;
    }
    const Range& size = kSizes[jp_type - 1];
    // For size 1, a bet of 1 and 400 s, the meter gains 2000 / 400 = 5 a second.
    double speed = (size.most - size.reset) * bet / period, low = bet * size.reset;
    return {low + (now - fellBack) * speed, next, low + (next - fellBack) * speed, low};
}

double CommonJackpot::getUsualJpRankScore(double bet, double win)
{
    double inflation = FONTS::coinInflation();
    if (bet <= 0 || inflation <= 0) return 0;
    return std::trunc(win * scoreOfBet(bet / inflation / 1000000) / bet);
}
