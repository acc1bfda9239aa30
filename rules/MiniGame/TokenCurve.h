#pragma once

#include "rules/Games.h"

#include <algorithm>
#include <cmath>
#include <map>

/// The tokens that a bet earns in a mini-game, for client and server. Bets are given in dollars.
namespace TokenCurve {

/// A smaller bet earns nothing.
inline constexpr double kLeastDollars = 0.2;

/// By a mini-game's id, the factor on its tokens.
inline const std::map<int, double>& ratios()
{
    static const std::map<int, double> byId = {
        {Games::kLaborMiniGame.id, 8},
        {Games::kThanksgivingDayMiniGames.id, 8},
        {Games::kChristmasMergeMiniGames.id, 4},
        {Games::kValentineDayMiniGames.id, 8},
        {5003202, 4}, // sp_day_mini_game
        {Games::kFishingFrenzy.id, 350},
        {Games::kLuckyCloverMiniGame.id, 1},
        {Games::kWoolSwipe.id, 10},
        {Games::kRuriZavude.id, 8},
        {Games::kSummerMiniGame.id, 1},
        {Games::kWordsMiniGame.id, 10},
        {Games::kLaborMiniGame2025.id, 20},
        {Games::kBeerMiniGame2025.id, 8},
        {Games::kCircusCarnivalGame.id, 1},
        {Games::kHauntTheHouseMiniGame2025.id, 6},
        {Games::kEggsPickGame.id, 4},
        {Games::kShoppingMiniGame.id, 10},
        {Games::kNewYearMiniGame2025.id, 4},
        {Games::kXmasMiniGame2025.id, 8},
        {Games::kValentineDayMiniGame2025.id, 8},
        {Games::kJoyfulHarvest.id, 2},
        {Games::kGenieTreasure.id, 2},
        {50079, 8}, // new_game_route_act
        {Games::kBlockBlast.id, 4},
        {Games::kMagicMerge.id, 4},
        {Games::kLuckyLumo.id, 4},
    };
    return byId;
}

/// Rises steeply to 48 times the ratio at 10 dollars, then slowly to 192 times at 100.
inline double current(double dollars, double ratio)
{
    if (!(dollars >= kLeastDollars)) return 0;
    if (dollars <= 10) return std::floor(dollars * 4.8 * ratio);
    return std::floor(48 * ratio + 144 * ratio * (std::min(dollars, 100.0) - 10) / 90);
}

/// The curve of the oldest games, which have no ratio: 500 at 10 dollars and 2,000 at 100.
inline double older(double dollars)
{
    if (!(dollars >= kLeastDollars)) return 0;
    if (dollars <= 10) return std::floor(dollars / 0.02);
    return std::floor(500 + 1500 * (std::min(dollars, 100.0) - 10) / 90);
}

} // namespace TokenCurve
