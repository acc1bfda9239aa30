/*
 * Runs the seven-day cake event with a simulated player, and checks the stage and bubble helpers
 * on their own. Climber starts the event on the server's calendar, spins, and lets days pass; at
 * each login the settlement of the past day can be read from the inbox.
 */
#include "rules/CakeClimb/CakeClimbRules.h"
#include "server/Days.h"
#include "src/Systems/Activity/Activities/CakeClimb/CakeBubbles.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

constexpr int kCake = CakeClimbRules::kId;

struct Climber : Gamer {
    Climber() : Gamer(kCake)
    {
        // Enough coins that hundreds of spins at the default bet do not run out.
        player().coins = 1e15;
        beginRun();
    }
    void beginRun()
    {
        // The event starts at the present moment, so the days of the test line up with the calls
        // of sleep.
        server.calendar.addTrial(kCake, static_cast<int64_t>(Clock::wall()),
                                 CakeClimbRules::kDays * Days::kSeconds);
        ask("enter_theme", {{"theme_id", 1}});
    }
    void sleep()
    {
        // The clock moves first, as the login is what finds that a day has passed. The theme is
        // then entered again for the next spins.
        Clock::advance(Days::kSeconds);
        ask("login", {{"uuid", "phone"}});
        ask("enter_theme", {{"theme_id", 1}});
    }
    /// Never one that wins free games or a bonus game.
    Value spin()
    {
        // The length is given because a plain C string would end at its zero and be empty.
        const Value none(std::string_view("\0", 1)), plain = {{"free_game", none}, {"bonus_game", none}};
        // Laid before each request, so that it shapes the reply to that spin.
        server.lay("batch_spin", {{"list", Value::list({plain})}});
        return ask("batch_spin", {{"bet", Levels::defaultBet(player())}})["list"][1];
    }
    Value mail() const { return player().of("inbox_expired_prize")[std::to_string(kCake)]; }
};

TEST(CakeClimb, stagesFollowTheCumulativeTargets)
{
    struct Case {
        Value increments;
        double tokens;
        int stage;
    };
    // The increments add up to targets of 5, 20, 45, 85 and 145, so 60 tokens reach stage 3. With
    // no increments the stage is 0, and a shorter list whose targets are all reached still gives
    // 5.
    const Value all = Value::list({5, 15, 25, 40, 60});
    for (const auto& [increments, tokens, stage] :
         {Case{all, 0, 0}, Case{all, 5, 1}, Case{all, 60, 3}, Case{all, 145, 5}, Case{Value::table(), 99, 0},
          Case{Value::list({5, 15, 25}), 45, 5}})
        EXPECT_EQ(CakeClimbRules::stageOf(increments, tokens), stage) << tokens;
}

TEST(CakeClimb, aSpinsBubbleHasItsCreamFirstAndItsFrameApart)
{
    // The cream from delta_token1 goes before the gifts, and both frame entries leave the list. Of
    // 12 and 13 the later one is kept.
    Value gifts = Value::list({{{"coins", 70}}, {{"frame_id", 12}}, {{"frame", 13}}});
    auto bubble = CakeBubbles::parseBatchSpinBubble(
        {{"5007804_res", {{"delta_token1", 5}, {"new_bubble_prize", gifts}}}});
    EXPECT_EQ(bubble.delta_token1, 5);
    EXPECT_TRUE(bubble.reward_list.sameAs(Value::list({{{"token1", 5}}, {{"coins", 70}}})));
    EXPECT_EQ(bubble.frame_id, 13);

    // A complete bubble in the activity's update is taken as it is, while an update that carries
    // none gives an empty bubble.
    Value whole = {{"bubble_id", "b1"}, {"reward_list", Value::list({{{"chips", 3}}})}};
    Value updated = {{"5007804", {{"delta_token1", 0}, {"new_bubble", Value::list({whole})}}}};
    EXPECT_EQ(CakeBubbles::parseBatchSpinBubble({{"activity_data_updated", updated}}).bubble_id, "b1");
    EXPECT_TRUE(
        CakeBubbles::parseBatchSpinBubble({{"activity_data_updated", {{"5007804", {{"day", 1}}}}}}).empty());
}

/// Whoever spins every day reaches the ranking before the event ends, and loses nothing of any day.
TEST(CakeClimb, sevenDaysLeadIntoTheRanking)
{
    Climber climber;
    int64_t level = 0;
    for (int day = 1; day <= CakeClimbRules::kDays; ++day) {
        EXPECT_GT(climber.spin()["5007804_res"]["delta_token1"].number(), 0)
            << "the first spin of day " << day;
        // With the first one this makes 121 spins a day, which must suffice to reach the ranking
        // by the last day.
        for (int i = 0; i < 120; ++i) climber.spin();
        EXPECT_EQ(climber.state()["day"], day);
        climber.sleep();
        // The level carries over from day to day and may not fall.
        EXPECT_GE(climber.mail()["level_to"].integer(), level);
        level = climber.mail()["level_to"].integer();
        EXPECT_FALSE(climber.mail()["prize"].empty());
        if (day == 1) {
            EXPECT_EQ(climber.mail().at("stage_prize.token2"), 22) << "the daily gift and five stages";
        }
    }
    EXPECT_EQ(level, CakeClimbRules::kRankLevel);
    EXPECT_GT(climber.mail()["rank_place"].integer(), 0);
    EXPECT_EQ(climber.mail().at("prize.frame_list").length(), 1u) << "a frame is won once";

    climber.beginRun(); // while the last one's settlement still waits
    climber.spin();
    climber.sleep();
    EXPECT_EQ(climber.mail()["level_from"], 0);

    // The prize is paid once: the first request adds coins and empties the entry, and the same
    // request again must leave the coins alone.
    double before = climber.player().coins;
    climber.ask("collect_inbox_expired_prize", {{"id", kCake}});
    EXPECT_GT(climber.player().coins, before);
    EXPECT_FALSE(climber.mail());
    before = climber.player().coins;
    climber.ask("collect_inbox_expired_prize", {{"id", kCake}});
    EXPECT_EQ(climber.player().coins, before);
}

} // namespace
