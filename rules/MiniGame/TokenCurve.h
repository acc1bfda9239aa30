#pragma once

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
        {5001802, 8},   // labor_day_mini_games
        {5002202, 8},   // thanksgiving_day_mini_games
        {5002302, 4},   // christmas_merge_mini_games
        {5003102, 8},   // valentine_day_mini_games
        {5003202, 4},   // sp_day_mini_game
        {5003802, 350}, // fishing_frenzy
        {5006202, 1},   // lucky_clover_mini_game
        {5006302, 10},  // wool_swipe
        {5004102, 8},   // ruri_zavude
        {5004202, 1},   // summer_mini_game
        {5004302, 10},  // words_mini_game
        {5004602, 20},  // labor_mini_game_2025
        {5004802, 8},   // beer_mini_game_2025
        {5004902, 1},   // circus_carnival_game
        {5005102, 6},   // haunt_the_house_mini_game_2025
        {5005302, 4},   // eggs_pick_game
        {5005402, 10},  // shopping_mini_game
        {5005702, 4},   // new_year_mini_game_2025
        {5005502, 8},   // xmas_mini_game_2025
        {5006002, 8},   // valentine_day_mini_game_2025
        {50058, 2},     // joyful_harvest
        {50071, 2},     // genie_treasure
        {50079, 8},     // new_game_route_act
        {50081, 4},     // block_blast
        {50086, 4},     // magic_merge
        {50092, 4},     // lucky_lumo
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
