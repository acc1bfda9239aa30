#pragma once

#include <array>
#include <vector>

/// The tower of the lamp event, for client and server: thirty floors, counted from 1. On most of them stand
/// three lamps, of which the player opens one.
namespace GenieTower {

inline constexpr int kTop = 30, kLamps = 3;

/// The first three have lamps, each better ones than the one before. A promo floor pays the next prize of the
/// track, and on the last floor the feature is won.
enum Floor { Normal, Medium, High, Promo, Feature };

constexpr Floor floorAt(int level)
{
    if (level >= kTop) return Feature;
    if (level == 10 || level == 20 || level == 29) return Promo;
    int step = level % 10;
    return step == 7 ? High : step == 3 || step == 5 ? Medium : Normal;
}
constexpr bool hasLamps(int floor)
{
    return floor >= Normal && floor <= High;
}

/// What a lamp holds: the reward kinds of the state's `history` and `catalog`.
enum Reward {
    Coins = 1,
    Chips,
    Cards,
    Stamps,
    Gem1,
    Gem2,
    Gem3,
    Booster1, // wild symbols for the feature
    Booster2, // free games
    Booster3, // a higher multiplier of its bet
    Staff,
    WildGem,
    WildBooster,
    Double,
    AllGem,
    BetRate,
    Staff2,
    WildGem2,
    WildBooster2,
    AllGet,
    Replay,
    Vortex
};
inline constexpr int kRewards = 22;

/// The catalogue's sections, the best rewards last. It has no stamps, since there is no book for them here.
inline const std::vector<std::vector<int>>& catalog()
{
    static const std::vector<std::vector<int>> sections = {
        {Coins, Chips, Cards, Gem1, Gem2, Gem3},
        {Booster1, Booster2, Booster3, Staff, WildGem, WildBooster, Double, AllGem},
        {BetRate, Staff2, WildGem2, WildBooster2, AllGet, Replay, Vortex}};
    return sections;
}

/// How many of each gem fill its jar, and how many of each booster the feature takes.
inline constexpr std::array kGemTarget = {5, 5, 5}, kBoosterTarget = {2, 3, 3};

} // namespace GenieTower
