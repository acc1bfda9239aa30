#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Ports/Services.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "tools/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A player in a theme with the ladder above its reels.
struct LadderHeader : testing::Test {
    void enter(int missionType)
    {
        play({"level 80", "coins 100000000000", format(R"(ladder {"type":%d})", missionType), "start",
              "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"});
        visit();
    }
    void visit() { play({"settle 20", "visit 12002", "settle 30"}); }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    static ChallengeControl& challenge() { return ChallengeControl::getInstance(); }

    Scenario scenario{Files::temporaryFolder("ladder_header")};
};

/// The parameter is the seconds from the crown's appearance.
struct LeavingTheLadder : LadderHeader, testing::WithParamInterface<double> {};

TEST_P(LeavingTheLadder, duringAnAnimationLosesNothing)
{
    enter(ChallengeRules::kSpinMission);
    play({"crowns 850", R"(answer batch_spin {"list":[{"base_win":0,"free_game":null,"bonus_game":null}]})",
          "tap spin_btn", "until 10 shown spineChallengeToken", format("step %g", GetParam()),
          "tap lobby_node.enter_btn", "until 5 shown theme_12002", "settle 20", "until 5 owned"});
    visit();
    play({R"(expect text label_progress "50 / 700")"});
}

// The crown appears, flies and is collected; two levels fill and pop; the prizes slide out, and fly.
INSTANTIATE_TEST_SUITE_P(, LeavingTheLadder,
                         testing::Values(0.3, 1.0, 1.6, 2.5, 2.9, 3.5, 4.2, 5.0, 5.8, 6.6));

TEST_F(LadderHeader, callbacksThatWaitForACollectionRunOnceWhetherItEndsOrTheHeaderGoes)
{
    enter(ChallengeRules::kBigWinMission);
    for (bool isReplaced : {false, true}) {
        SCOPED_TRACE(isReplaced);
        int calls = 0;
        challenge().onCollectClashReward({{"challenge_res", {{"delta_token", 5}}}});
        challenge().tokenShowFlag = Ports::Challenge::kTokenShown;
        challenge().tryCollectToken();
        for (int caller = 0; caller < 2; ++caller)
            EventCenter::pushEvent(
                EVENTNAMES::CHALLENGE::START_ADD_PROGRESS,
                {{"callback", Value::function([&](const Value&) { return Value(++calls); })}});
        play({"step 0.5"});
        EXPECT_EQ(calls, 0);
        if (isReplaced) EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER);
        play({"step 3", "expect gone spineChallengeToken"});
        EXPECT_EQ(calls, 2);
        EXPECT_FALSE(challenge().getChallengeNode()->inCollectToken);
    }
}

TEST_F(LadderHeader, aRecordWhoseCrownNeverComesIsPlayedWithoutIt)
{
    enter(ChallengeRules::kSpinMission);
    challenge().onCollectClashReward({{"challenge_res", {{"delta_token", 5}, {"exp", 5}}}});
    play({R"(until 6 text label_progress "5 / 300")", "step 0.5"});
    EXPECT_FALSE(challenge().getChallengeNode()->inCollectToken);
}

TEST_F(LadderHeader, theBoardsShowcaseCallsBackAlsoWhenAGuideCutsItShort)
{
    enter(ChallengeRules::kSpinMission);
    int calls = 0;
    challenge().getChallengeNode()->showBoardOnUnlock([&] { ++calls; });
    play({"step 2", "touch 20 500", "step 1", "expect shown node_move"});
    EXPECT_EQ(calls, 0);
    play({"step 1"});
    EXPECT_EQ(calls, 1);
    challenge().getChallengeNode()->showBoardOnUnlock([&] { ++calls; });
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::GUIDE_END);
    play({"touch 20 500", "until 1 hidden node_move"});
    EXPECT_EQ(calls, 2);
}

TEST_F(LadderHeader, aMissionPassBoostShowsItsRateAndSpins)
{
    enter(ChallengeRules::kSpinMission);
    play({"expect gone label_mul"});
    auto pass = std::make_shared<Node>();
    for (const char* question :
         {"MissionPassControl.getIsOpenMPChallengeBuff", "MissionPassControl.getMPChallengeBuffActivated"})
        Services::provideValue(question, *pass, [](const Value&) { return true; });
    for (auto [spins, text] : {std::pair{2, "(2 SPINS)"}, {0, "(0 SPIN)"}}) {
        play({format(R"(merge user.challenge {"buff_rate":0.07,"buff_num":%d})", spins)});
        challenge().getChallengeNode()->refreshMPExtraTokenArea();
        play({R"(expect text label_mul "+7%")", format(R"(expect text label_spins "%s")", text)});
    }
    play({"tap btn_tip", "until 1 shown node_tip"});
}

} // namespace
