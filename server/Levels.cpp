#include "server/Levels.h"

#include "src/Model/LevelTable.h"

#include <algorithm>

namespace {

constexpr double kBets[] = {1e4, 2e4, 5e4, 1e5, 2e5, 5e5, 1e6, 2e6, 5e6, 1e7, 2e7, 5e7, 1e8, 2e8, 5e8, 1e9};
constexpr int64_t kFewest = 5;  // bets at level 1
constexpr int64_t kLevels = 10; // levels until the next one
constexpr double kStakePerPoint = 100;
constexpr double kLeastReward = 50'000; // coins for each level's number

Value betsFrom(int64_t first, int64_t count)
{
    Value list = Value::table();
    auto most = static_cast<int64_t>(std::size(kBets));
    for (int64_t i = first; i < std::min(first + count, most); ++i) list.add(kBets[i]);
    return list;
}

} // namespace

double Levels::next(const Player& player)
{
    return LevelTable::getDiamondLevel(static_cast<double>(player.level + 1), false);
}

Value Levels::bets(const Player& player)
{
    return betsFrom(0, kFewest + player.level / kLevels);
}

Value Levels::highBets(const Player& player)
{
    return betsFrom(3, kFewest + player.level / kLevels);
}

double Levels::defaultBet(const Player& player)
{
    Value list = bets(player);
    return list[static_cast<int>(list.length()) - 1].number();
}

double Levels::oneDollarCoins(const Player& player)
{
    constexpr double kBetsPerDollar = 15;
    return kBetsPerDollar * defaultBet(player);
}

Value Levels::whereDollarGrows()
{
    Value levels = Value::table();
    for (int64_t step = 1; kFewest + step <= static_cast<int64_t>(std::size(kBets)); ++step)
        levels.add(step * kLevels);
    return levels;
}

void Levels::startAt(Player& player, int64_t level)
{
    player.level = level;
    player.experience = level > 1 ? LevelTable::getDiamondLevel(static_cast<double>(level), false) : 0;
}

Value Levels::allBets()
{
    return betsFrom(0, std::size(kBets));
}

void Levels::addStake(Player& player, double stake, const Value& reply)
{
    player.experience += stake / kStakePerPoint;
    double reward = 0;
    int64_t before = player.level;
    while (player.experience >= next(player)) {
        ++player.level;
        reward += std::max(kLeastReward * static_cast<double>(player.level), defaultBet(player) / 2);
    }
    reply.set("experience", player.experience);
    reply.set("max_exp", next(player));
    if (reward == 0) return;
    player.coins += reward;
    reply.set("levelup", Value::list({{{"level", player.level},
                                       {"levels_gained", player.level - before},
                                       {"level_up_bonus", reward},
                                       {"one_dollar_coins", oneDollarCoins(player)},
                                       {"bet_per_line", bets(player)},
                                       {"high_bet_per_line", highBets(player)}}}));
}
