/*
 * Checks how many boost days the token market lets a player buy, given the tokens and the boost
 * time left, and when it stops offering them.
 */
#include "src/Systems/Achievement/Store/TokenMarket.h"
#include "engine/io/Files.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

TEST(TokenMarket, limitsBoostDaysByTheBalanceAndByTwentyDays)
{
    Scenario scenario(Files::temporaryFolder("market"));
    for (const char* step :
         {"level 100", "start", "until 60 shown play_btn", "tap play_btn", "until 60 shown theme_12002"})
        scenario.playLine(step);
    // The boost is copied while it is still on offer, because the last row expects a catalogue
    // without it.
    const MarketItem boost = TokenMarket::catalogue().back();
    // A started day of room counts as whole: 5.5 days left leave 14.5 of 20, so 15 can be bought.
    // With no tokens the limit is still 1.
    const struct {
        double daysLeft;
        int affordable, limit;
        bool isBoostCap;
        size_t offered;
    } cases[] = {{0, 50, 20, true, 6},   {0, 3, 3, true, 6},      {0, 0, 1, true, 6},
                 {5.5, 16, 15, true, 6}, {5.5, 15, 15, false, 6}, {19.9, 9, 1, true, 6},
                 {20.1, 9, 0, false, 5}};
    for (const auto& row : cases) {
        SCOPED_TRACE(testing::Message() << row.daysLeft << " days, " << row.affordable);
        DataCenter::set("user.vip.vboost_end",
                        ServerClock::getNewServerTime() / 1000 + row.daysLeft * 86'400 - 1);
        // The one token above the exact price must not change the count.
        DataCenter::set("user.achievement.token", row.affordable * boost.price + 1);
        TokenMarket::Limit limit = TokenMarket::calculateMaxPurchaseCount(boost);
        EXPECT_EQ(limit.count, row.limit);
        EXPECT_EQ(limit.isBoostCap, row.isBoostCap);
        EXPECT_EQ(TokenMarket::catalogue().size(), row.offered);
    }
}
