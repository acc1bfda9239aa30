/*
 * Compares the tables in the rules with each other and with the client's configuration, and checks
 * how the client splits coins and experience into parts. No server or scene is needed.
 */
#include "rules/HauntTheHouseMiniGame2025/HauntedHouse.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseConfig.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"

#include <gtest/gtest.h>

namespace {

TEST(HauntedHouse, theCandyBoxHasAPlaceForEachCandy)
{
    std::vector<int> places;
    for (const auto& set : HauntTheHouseConfig::candyConfig)
        places.push_back(static_cast<int>(set.candies.size()));
    EXPECT_EQ(places, HauntedHouse::kCandiesInSet);
}

TEST(HauntedHouse, everyWayLeadsToTheWalkingLineOfItsRoom)
{
    namespace House = HauntedHouse;
    EXPECT_EQ(House::getNpcNumConfig(), (std::vector<int>{14, 10, 7}));
    for (const House::Room& room : House::roomConfig)
        for (const House::Way& way : room.near_room) {
            // The pointer is used unchecked, so every way has to name a room that exists. Floors
            // count from 1, hence the - 1 below.
            const House::Room& next = *House::findRoom(way.room);
            EXPECT_EQ(way.points.front().y, House::floorConfig[room.floor - 1].pos_y);
            EXPECT_EQ(way.points.back().y, House::floorConfig[next.floor - 1].pos_y);
            // Clamping leaves a number inside the range as it is, so equality means that the way
            // ends within the room.
            EXPECT_EQ(next.room_range.clamp(way.points.back().x), way.points.back().x);
        }
}

TEST(HauntedHouse, whatAHauntHasWonIsSplitWithoutALoss)
{
    using Game = HauntTheHouseController;
    // Even a count of 1 gives two parts. The last part takes the remainder, as in 3, 3, 4, and a
    // count of 9 is cut to five parts.
    EXPECT_EQ(Game::getAllocateRewardsList(10, 1), (std::vector<double>{5, 5}));
    EXPECT_EQ(Game::getAllocateRewardsList(10, 3), (std::vector<double>{3, 3, 4}));
    EXPECT_EQ(Game::getAllocateRewardsList(7, 9), (std::vector<double>{1, 1, 1, 1, 3}));
    EXPECT_TRUE(Game::getAllocateRewardsList(0, 3).empty());
    EXPECT_TRUE(Game::getAllocateRewardsList(10, 0).empty());
    for (int exp = 0; exp < 200; ++exp) {
        std::vector<int> parts = Game::splitExpIntoFiveParts(exp % 20);
        EXPECT_EQ(std::accumulate(parts.begin(), parts.end(), 0), exp % 20);
        EXPECT_GE(std::ranges::min(parts), 0);
    }
}

} // namespace
