#include "server/Levels.h"

#include "rules/LevelTable.h"
#include "server/Income.h"

#include <algorithm>
#include <cmath>

namespace {

/// The bets, and the levels from which each is the usual one. They grow slowly at first, so that a new
/// player's coins last.
constexpr struct {
    int64_t level;
    double coins;
} kBets[] = {{1, 1e4},    {1, 2e4},    {1, 5e4},   {1, 1e5},      {10, 1.2e5},   {20, 1.5e5}, {25, 2e5},
             {30, 2.5e5}, {35, 3e5},   {40, 4e5},  {45, 5e5},     {50, 6e5},     {60, 8e5},   {70, 1e6},
             {80, 1.2e6}, {90, 1.5e6}, {100, 2e6}, {125, 2.5e6},  {150, 3e6},    {200, 4e6},  {250, 5e6},
             {300, 6e6},  {400, 8e6},  {500, 1e7}, {1000, 1.2e7}, {1500, 1.5e7}, {2000, 2e7}};
constexpr size_t kLarger = 3; // so many are offered above the usual one: up to about twice as much
constexpr double kLoungeRate = 10;
/// So many levels pay a usual bet. With two, they would make up for all that the reels keep.
constexpr double kLevelsForABet = 5;

size_t placeOfUsualBet(int64_t level)
{
    size_t place = 0;
    while (place + 1 < std::size(kBets) && kBets[place + 1].level <= level) ++place;
    return place;
}

Value betsUpTo(size_t last, double rate = 1)
{
    Value list = Value::table();
    for (size_t place = 0; place < std::min(last + 1, std::size(kBets)); ++place)
        list.add(kBets[place].coins * rate);
    return list;
}

/// At the usual bet; from level 100 on a level takes longer.
double spinsFor(int64_t level)
{
    return static_cast<double>(std::max<int64_t>(level, 100)) / 10;
}

double experienceAt(int64_t level)
{
    return LevelTable::getDiamondLevel(static_cast<double>(level), false);
}

} // namespace

double Levels::next(const Player& player)
{
    return experienceAt(player.level + 1);
}

Value Levels::bets(const Player& player)
{
    return betsUpTo(placeOfUsualBet(player.level) + kLarger);
}

Value Levels::highBets(const Player& player)
{
    return betsUpTo(placeOfUsualBet(player.level) + kLarger, kLoungeRate);
}

double Levels::defaultBet(const Player& player)
{
    return kBets[placeOfUsualBet(player.level)].coins;
}

double Levels::oneDollarCoins(const Player& player)
{
    constexpr double kBetsPerDollar = 15;
    return kBetsPerDollar * defaultBet(player);
}

Value Levels::whereDollarGrows()
{
    Value levels = Value::table();
    for (const auto& [level, coins] : kBets)
        if (level > 1) levels.add(level);
    return levels;
}

void Levels::startAt(Player& player, int64_t level)
{
    player.level = level;
    player.experience = experienceAt(level);
}

Value Levels::allBets()
{
    Value all = betsUpTo(std::size(kBets));
    for (const Value& bet : betsUpTo(std::size(kBets), kLoungeRate).list()) all.add(bet);
    return all;
}

void Levels::addStake(Player& player, double stake, double boost, const Value& reply)
{
    constexpr double kMostBets = 2; // a larger stake counts as so many usual bets
    double share = std::min(stake / defaultBet(player), kMostBets) * boost;
    double whole = next(player) - experienceAt(player.level);
    player.experience += std::ceil(share * whole / spinsFor(player.level));
    double reward = 0;
    int64_t before = player.level;
    while (player.experience >= next(player)) {
        ++player.level;
        reward += defaultBet(player) / kLevelsForABet;
    }
    reply.set("experience", player.experience);
    reply.set("max_exp", next(player));
    if (reward == 0) return;
    player.coins += reward;
    Income::note(player, "Levels", reward);
    reply.set("levelup", Value::list({{{"level", player.level},
                                       {"levels_gained", player.level - before},
                                       {"level_up_bonus", reward},
                                       {"one_dollar_coins", oneDollarCoins(player)},
                                       {"bet_per_line", bets(player)},
                                       {"high_bet_per_line", highBets(player)}}}));
}
