/*
 * Drives the level rules directly on a Player, without a server: how many spins a level takes at
 * different stakes, and which bets a level offers.
 */
#include "server/Levels.h"

#include <gtest/gtest.h>

namespace {

/// At a stake of so many usual bets.
int spinsToNextLevel(int64_t level, double bets)
{
    Player player;
    Levels::startAt(player, level);
    int spins = 0;
    for (; player.level == level; ++spins)
        Levels::addStake(player, bets * Levels::defaultBet(player), 1, Value::table());
    return spins;
}

TEST(Levels, takeTenSpinsAtTheUsualBetAndHalfOfThatAtAnyLargerOne)
{
    for (int64_t level = 1; level < 100; ++level) {
        EXPECT_EQ(spinsToNextLevel(level, 0.5), 20) << level;
        EXPECT_EQ(spinsToNextLevel(level, 1), 10) << level;
        // A count in proportion to the stake would fill the level in one spin; twenty usual bets
        // still take five, half of the usual ten.
        EXPECT_EQ(spinsToNextLevel(level, 20), 5) << level;
    }
}

/// The footer has room for a bet below ten million.
TEST(Levels, offerBetsThatCanBeReadInFull)
{
    Player player;
    for (player.level = 1; player.level <= 200; ++player.level) {
        Value bets = Levels::bets(player);
        // Values count from 1, so the element at length() is the last, which stands for the
        // largest bet here.
        EXPECT_LT(bets[static_cast<int>(bets.length())].number(), 1e7) << player.level;
        EXPECT_GT(bets.placeOf(Levels::defaultBet(player)), 0u) << player.level;
    }
}

} // namespace
