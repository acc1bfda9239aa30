/*
 * Exercises the client's pass controls inside a running scenario. The constructor brings the
 * player into the lobby and checks off the first request for the leaderboard, so a test starts
 * with no such request pending. Tests then call a control or change its raw data directly, and use
 * played steps to let time pass, replies arrive and dialogs open. What a control offers is the
 * same state the dialogs read, so both are checked together.
 */
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSideTip.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include "engine/text/Label.h"

#include <gtest/gtest.h>

namespace {

/// A player in the lobby, at level 7 of one pass and level 2 of another.
struct HolidayPassControl : testing::Test {
    HolidayPassControl()
    {
        // Clock, level, events and tokens are set before "start", so the login already finds both
        // passes with their progress.
        play({"clock 1767900000", "level 100", "event beer_pass", "event summer_pass",
              R"(pass beer_pass {"tokens":1150})", R"(pass summer_pass {"tokens":200})", "start",
              "until 10 shown play_btn", "tap play_btn", "until 5 shown icon_beer_pass", "step 1",
              R"(expect sent get_pass_ranking {"id":5004803})"});
    }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    // Looked up anew on each call, because a test may restart the game and a kept reference would
    // then belong to the old session. The pass must be running, as the result is used directly.
    static BasePassControl& beer() { return *HolidayPasses::getInstance().find("beer_pass"); }
    static BasePassControl& summer() { return *HolidayPasses::getInstance().find("summer_pass"); }

    Scenario scenario{Files::temporaryFolder("pass_control")};
};

TEST_F(HolidayPassControl, everyPassAgreesWithTheRegistry)
{
    for (const auto& row : HolidayPassRows::kAll) {
        EXPECT_EQ(ActivityQueries::getActivityID(row.name), row.id) << row.name;
        EXPECT_EQ(ActivityQueries::getActivityUnlockLevel(row.name), row.playerLevel) << row.name;
    }
}

TEST_F(HolidayPassControl, aCollectChangesItsOwnPassAndKeepsTheLeaderboard)
{
    std::string endings;
    // Each call makes a fresh callback, which notes either a payment or an end without one.
    auto note = [&endings] {
        return Once<Prize>([&](const Prize&) { endings += "paid "; }, [&] { endings += "dropped "; });
    };
    // The Pro track is not bought, so the callback is dropped at once and no request goes out.
    beer().collectMPRewards(PassTrack::Pro, 1, note());
    play({"step 0.1", "expect unsent collect_holiday_pass"});
    beer().collectMPRewards(PassTrack::Free, 1, note());
    play({"step 1", "expect owned"});
    EXPECT_EQ(endings, "dropped paid ");
    // Seven levels were reached and one free reward is taken, which leaves 6. The other pass keeps
    // its 2.
    EXPECT_EQ(beer().getCanCollectNum(), 6);
    EXPECT_EQ(summer().getCanCollectNum(), 2);
    EXPECT_EQ(beer().getData().at("rank_info.leader_board").length(), 100);
    EXPECT_FALSE(summer().getRankInfo());

    // With the reply held back, the callback is dropped within the 15 seconds. The rewards still
    // count as collected, and the collecting state must end, or it would block the next attempt.
    play({"silence collect_holiday_pass"});
    summer().collectAllLPassRewards(note());
    play({"step 15", "expect owned"});
    EXPECT_EQ(endings, "dropped paid dropped ");
    EXPECT_EQ(summer().getCanCollectNum(), 0);
    EXPECT_FALSE(HolidayPasses::getInstance().isCollecting());
}

TEST_F(HolidayPassControl, theLeaderboardIsAskedForOnlyWhileThePlayerMayBeOnIt)
{
    // The board's last score is 50. The request goes out when no place is known at all, when the
    // place is within 100, or when the score has reached 50; 49 points outside the board are not
    // enough.
    const struct {
        Value focus;
        bool asks;
    } cases[] = {{{}, true},
                 {{{"placing", 100}, {"score", 1}}, true},
                 {{{"placing", 101}, {"score", 49}}, false},
                 {{{"placing", 101}, {"score", 50}}, true},
                 {{{"score", 49}}, false}};
    for (const auto& [focus, asks] : cases) {
        beer().getRawData().set("rank_info",
                                {{"focus", focus}, {"leader_board", Value::list({{{"score", 50}}})}});
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::COLLECT_TOKEN);
        play({"step 0.2"});
        if (asks) play({R"(expect sent get_pass_ranking {"id":5004803})"});
        // A request that was expected above is already checked off, so this also shows that no
        // second one was sent.
        play({"expect unsent get_pass_ranking"});
    }
}

TEST_F(HolidayPassControl, rewardsAreSummedForDialogsBubbleAndCells)
{
    // This shares its data with the control, so the changes below reach it directly. Lists count
    // from 1, which makes entry 2 the prize of level 2.
    Value state = summer().getRawData();
    state["pro_prize"].set(1, {{"stamp_list", Value::list({Value::list({5, 1})})}});
    state["pro_prize"].set(2, {{"stamp_list", Value::list({Value::list({4, 3}), Value::list({4, 1})})}});
    // The Pro track is not bought yet, so its stamps cannot be collected, while getValue() counts
    // both of them regardless.
    EXPECT_EQ(summer().getLBCanCollectPrize().stamp_4, 0);
    EXPECT_EQ(summer().getValue("stamp_4", PassTrack::Pro, true), 2);
    EXPECT_EQ(summer().getValue("chips", PassTrack::Deluxe), 800);

    state["purchase_flag"].set(1, 1);
    // A flag of 2 marks the free reward of level 2 as taken. Two levels on two open tracks make 4,
    // less this one gives 3.
    state["free_flag"].set(2, 2);
    EXPECT_EQ(summer().getCanCollectNum(), 3);
    EXPECT_EQ(summer().getCanCollectPass(), 4);
    // Of the two stamps in level 2's list only the first counts here.
    EXPECT_EQ(summer().getLBCanCollectPrize().stamp_4, 1);

    auto waiting = BasePassSideTip::parseRewardData(summer().getData());
    ASSERT_EQ(waiting.size(), 3); // coins, a golden pack, stamps
    EXPECT_EQ(summer().spawnPassItem(PassTrack::Free, waiting[2])->need<Label>("lbl").text(), "2");
}

TEST_F(HolidayPassControl, manyKindsToCollectStandInTwoRows)
{
    // One prize for each of the seven reached levels, each of a different kind. Four cells fill
    // the upper row and three the lower one.
    beer().getRawData().set("free_prize",
                            json::parse(R"([{"coins": 5}, {"chips": 20}, {"card": [0, 1]}, {"card": [0, 2]},
        {"wild_card": 1}, {"stamp_list": [[3, 1]]}, {"stamp_list": [[2, 1]]}])")
                                .value);
    ASSERT_TRUE(beer().passDayMainCollectAll({}));
    play({"until 2 popup beer_pass_collect_all"});
    Node& cells = PopupController::getInstance().openDialogs().back()->findDeep("item1")->need("node_prize");
    EXPECT_EQ(cells.need("card_2").y(), cells.need("coins").y());
    EXPECT_LT(cells.need("wild_card").y(), cells.need("coins").y());
    EXPECT_EQ(cells.need("stamp_2").x(), 0); // between the wild card and the higher stamps
}

TEST_F(HolidayPassControl, offersWhatTheMissionPassHasLeft)
{
    int closed = 0;
    auto note = [&closed](const Value&) { ++closed; };
    // With nothing unclaimed no dialog opens, and the callback comes at once so that the caller
    // can go on.
    beer().tryPopLastSeasonUnclaimedPrize(note);
    EXPECT_EQ(closed, 1);
    play(
        {R"(set user.mission_pass {"unclaimed_season_prize":[1],"prize_config":{"coins":5},"last_mp_type":2})"});
    beer().tryPopLastSeasonUnclaimedPrize(note);
    // Type 2 selects the deluxe picture. The callback waits until the dialog is closed by "back".
    play({"until 2 popup beer_pass_rewards", "step 1", "expect shown node_pass.deluxe",
          "expect hidden node_pass.pro", "back", "step 1"});
    EXPECT_EQ(closed, 2);
}

TEST_F(HolidayPassControl, theFirstPlaceIsKeptForTheArrowOfTheNextVisit)
{
    play({"step 1"});
    int first = beer().getOldPlayerRank();
    // The place sent below is one better, so it has to be at least 1.
    ASSERT_GT(first, 1);
    Value higher{{"id", beer().getActId()}, {"focus", {{"placing", first - 1}}}};
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::REFRESH_RANK, higher);
    // The new place must not replace the remembered one, or the dialog would find no difference
    // and show no arrow.
    EXPECT_EQ(beer().getOldPlayerRank(), first);
    beer().openPassMainDialog();
    play({"until 2 popup beer_pass", "until 12 shown rank_node.root.up"});
}

TEST_F(HolidayPassControl, whatWasLastShownIsForgottenInTheNextRun)
{
    EXPECT_EQ(beer().getOldData()["level"], 0);
    beer().updateOldData();
    play({"kill", "start", "until 10 shown later_btn", "tap later_btn", "until 15 shown icon_beer_pass"});
    EXPECT_EQ(beer().getOldData()["level"], 7);
    beer().updateOldPlayerRank(12);
    // The clock moves on by 700,000 seconds, a little over eight days. By then the level 7 and the
    // place 12 remembered from the earlier pass must no longer be used.
    play({"kill", "clock 1768600000", "start", "step 15"});
    EXPECT_NE(beer().getOldPlayerRank(), 12);
    EXPECT_EQ(beer().getOldData()["level"], 0);
}

} // namespace
