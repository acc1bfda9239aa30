/*
 * Checks the rules of long passes without opening a dialog. The tests of levels and rank replace a
 * pass's activity data in Keeper and then question the control that LongPasses hands out, so the
 * answers must follow the new data at once. The tests of prizes and of the progress bar pass
 * values straight to static functions and compare the whole result, order included.
 */
#include "rules/HolidayShop/HolidayShopRows.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassProgress.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankRewardsDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

namespace {

struct LongPassRules : Events {
    static BaseLongPassControl& shell() { return LongPasses::of("shell_bounty"); }
};

TEST_F(LongPassRules, tokensBuyLevelsInARowUpToOneThatCostsMoney)
{
    // The limits are the prices of levels 1 to 5. From level 0, 299 tokens pay 100 and leave 199,
    // short of the 200 for level 2; 300 pay for both. A limit of 0 ends the range however many
    // tokens there are, so 9000 stop at level 3 for 600, and at level 3 they buy nothing. An empty
    // range is 0, 0.
    const struct {
        int level, tokens, first, last, price;
    } cases[] = {{0, 99, 0, 0, 0},    {0, 299, 1, 1, 100}, {0, 300, 1, 2, 300}, {0, 9000, 1, 3, 600},
                 {1, 500, 2, 3, 500}, {3, 9000, 0, 0, 0},  {4, 9000, 5, 5, 50}, {5, 49, 0, 0, 0}};
    for (const auto& [level, tokens, first, last, price] : cases) {
        SCOPED_TRACE(testing::Message() << "level " << level << ", tokens " << tokens);
        Keeper::replace({{"activity_data.5007004",
                          {{"level", level},
                           {"token", tokens},
                           {"level_up_limit", Value::list({100, 200, 300, 0, 50})}}}});
        EXPECT_EQ(shell().getContinuousCollectFreeLevelRange(),
                  (BaseLongPassControl::LevelRange{first, last}));
        EXPECT_EQ(shell().getContinuousCollectTotalPrice(), price);
        // A single level is not enough for the dialog; the range must span at least two.
        EXPECT_EQ(shell().canOpenCollectAllDialog(), last > first);
    }
}

TEST_F(LongPassRules, thePointsOfARangeComeLastAndLeaveTheStateAlone)
{
    // The points of both levels, 5 and 3, are added into one last entry of 8. The second level
    // holds nothing but points, so it leaves no entry of its own.
    Value prizes = Value::list({{{"coins", 10}, {"5007004_point", 5}}, {{"5007004_point", 3}}});
    Keeper::replace({{"activity_data.5007004",
                      {{"token", 9}, {"level_up_limit", Value::list({1, 1, 1})}, {"sale_prize", prizes}}}});
    Value expected =
        Value::list({{{"prize_list", {{"coins", 10}}}}, {{"prize_list", {{"5007004_point", 8}}}}});
    // The second call would give another sum if the first had moved the points about in the stored
    // prizes.
    for (int time = 0; time < 2; ++time) EXPECT_TRUE(shell().getCanCollectReward().sameAs(expected));
}

TEST_F(LongPassRules, theTrendFollowsThePassesOwnPlacings)
{
    // A smaller placing is a better one, so 40 to 25 gives 1 and 25 to 60 gives -1. An equal
    // placing keeps the trend. So does an empty one, but it sets the old rank to -1, and the 30
    // after it has nothing to be compared with and keeps -1 too.
    const std::pair<Value, int> steps[] = {{40, 0}, {25, 1}, {25, 1}, {60, -1}, {Value(), -1}, {30, -1}};
    BaseLongPassControl& other = LongPasses::of("feast_day_pass_2026");
    Keeper::replace({{"activity_data.5007004", {{"token", 9}}}});
    for (const auto& [placing, trend] : steps) {
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::REFRESH_RANK,
                               {{"id", 5007004}, {"focus", {{"placing", placing}}}});
        EXPECT_EQ(shell().getLastChangeTrend(), trend);
        EXPECT_EQ(shell().getOldPlayerRank(), placing.integer(-1));
    }
    // The event carries the id of one pass, and the other must not take the data as its own.
    EXPECT_FALSE(other.hasRankData());

    // Another end time means another run of the same pass, so the placing, the trend and the rank
    // data are forgotten.
    Keeper::replace({{"activity_data.5007004", {{"end_ts", 1'900'000'000}}}});
    EXPECT_EQ(shell().getOldPlayerRank(), -1) << "the placing is an earlier run's";
    EXPECT_EQ(shell().getLastChangeTrend(), 0);
    EXPECT_FALSE(shell().hasRankData());
    // The 90 is worse than the 30 of the earlier run, yet the trend stays 0 because it is the
    // first placing of this one.
    shell().updateRankData({{"focus", {{"placing", 90}}}});
    EXPECT_EQ(shell().getLastChangeTrend(), 0);
    EXPECT_EQ(shell().getOldPlayerRank(), 90);
}

TEST_F(LongPassRules, eachPassFindsTheShopOfItsHoliday)
{
    for (const auto& shop : HolidayShopRows::kAll) {
        // A shop with 0 here has no long pass to look it up from.
        if (shop.longPass == 0) continue;
        run({{shop.id}, {shop.longPass}});
        EXPECT_EQ(RewardFlight::eventOf({RewardKind::Token, 1, "holiday_store"}), shop.name);
        EXPECT_EQ(BaseLongPassControl::getHolidayStoreActId(), shop.id) << shop.name;
    }
}

TEST_F(LongPassRules, stampPacksAreSummedAndShownAlone)
{
    // Each pair is a pack and its count: pack 2 comes with 1 and 2, which makes 3. The coins
    // beside the stamps are left out; they show only when there are no stamps.
    Value stamps = Value::list({Value::list({2, 1}), Value::list({3, 1}), Value::list({2, 2})});
    EXPECT_EQ(BaseLongPassControl::mergeStampList({{"stamp_list", stamps}, {"coins", 5}}),
              (Rewards{{RewardKind::StampPack, 3, "2"}, {RewardKind::StampPack, 1, "3"}}));
    EXPECT_EQ(BaseLongPassControl::mergeStampList({{"coins", 5}}), (Rewards{{RewardKind::Coins, 5}}));
}

TEST_F(LongPassRules, aRankPrizeShowsPacksBeforeWildCardsAndNoSmallStamps)
{
    // The wild card is first in the input but follows the card packs in the result. Of the stamp
    // packs, 5 is kept with its count of 2 and 3 is dropped.
    Value prize{{"wild_card", 1},
                {"card_list", Value::list({Value::list({0, 2}), Value::list({0, 1})})},
                {"stamp_list", Value::list({Value::list({5, 2}), Value::list({3, 4})})}};
    using enum RewardKind;
    EXPECT_EQ(BaseRankRewardsDialog::rewardsOf({{"pass_rank", prize}}),
              (Rewards{{CardPack, 1, "1"}, {CardPack, 1, "2"}, {WildCard, 1}, {StampPack, 2, "5"}}));
}

TEST(LongPassBar, reachesEachDotExactlyAtItsMilestone)
{
    // Milestones lie at 25, 60, 100 and 300 points, and the bar runs in a straight line between
    // them: 40 points give 14 + 15/35 * 18 = 21.71. The last stretch climbs only from 57 towards
    // 95, so 299 points show 94.81, and the bar jumps to 100 when the milestone is reached. More
    // points than 300 change nothing.
    const struct {
        double points, bar;
        int reached;
    } cases[] = {{0, 0, 0},    {24, 13.44, 0}, {25, 14, 1},     {40, 21.71, 1}, {60, 32, 2},
                 {100, 57, 3}, {200, 76, 3},   {299, 94.81, 3}, {300, 100, 4},  {450, 100, 4}};
    for (const auto& [points, bar, reached] : cases) {
        double percent = LongPassProgress::parsePercentgae(points / 300 * 100);
        EXPECT_NEAR(percent, bar, 0.01) << points;
        // The count of reached dots is taken from the bar's percent and not from the points, so
        // both scales have to agree at the milestones.
        EXPECT_EQ(LongPassProgress::parseBackDotIndex(percent), reached) << points;
    }
}

} // namespace
