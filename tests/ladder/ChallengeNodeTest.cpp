/*
 * Plays the game client through text scripts and checks how the ladder in a theme's header behaves
 * while spins, guides, rounds and the player's exits cut across it. The fixture's enter lays the
 * level, coins and ladder, starts the game and walks from the lobby into theme 12002; a test then
 * lays the answer of a spin, taps, and waits for what the screen or the user data should show.
 * Script lines run in order on one scenario, so whatever shapes an answer stands ahead of the tap
 * that asks for it. Where a script does not reach, the tests push events or call the challenge
 * singleton and its node.
 */
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Ports/Services.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A player in a theme with the ladder above its reels.
struct LadderHeader : testing::Test {
    // Names the mission type alone; tests that start at a later level or exp pass their own JSON
    // to the other overload.
    void enter(int missionType) { enter("level 80", format(R"({"type":%d})", missionType)); }
    void enter(const std::string& level, const std::string& ladder)
    {
        // Level, coins and ladder stand ahead of "start", so that they are in place before the
        // game comes up.
        play({level, "coins 100000000000", "ladder " + ladder, "start", "until 10 shown play_btn",
              "tap play_btn", "until 5 shown theme_12002"});
        visit();
    }
    void visit() { play({"settle 20", "visit 12002", "settle 30"}); }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    // Returns a script line, so it has no effect until it is played. The %.0f keeps large wins
    // free of exponents: 600'000'000 becomes 600000000. Both features are null, so the base win is
    // all that the spin brings.
    static std::string spinThatWins(double coins)
    {
        return format(R"(answer batch_spin {"list":[{"base_win":%.0f,"free_game":null,"bonus_game":null}]})",
                      coins);
    }
    static ChallengeControl& challenge() { return ChallengeControl::getInstance(); }

    Scenario scenario{Files::temporaryFolder("ladder_header")};
};

/// The parameter is the seconds from the first moment at which the player can leave with a crown under way.
struct LeavingTheLadder : LadderHeader, testing::WithParamInterface<double> {
    void leaveAfterSpin(int crowns, double win)
    {
        play({format("crowns %d", crowns), spinThatWins(win), "tap spin_btn",
              "until 20 shown spineChallengeToken"});
        // Single frames are stepped so that the parameter counts from the very frame in which
        // spinFlag falls. The cap of 3600 frames is one minute at 1/60 second, so a flag that
        // stays up cannot hang the test.
        for (int frame = 0; frame < 3600 && challenge().getChallengeNode()->spinFlag; ++frame)
            scenario.step(1 / 60.0);
        play({format("step %g", GetParam())});
        // The wait can end with a dialog open, which would stand between the tap and the lobby
        // button.
        if (PopupController::getInstance().getDialogCount() > 0) play({"settle 20"});
        play({"tap lobby_node.enter_btn", "until 5 shown theme_12002", "settle 20", "until 5 owned"});
        visit();
        // Checked after the return, so that the second visit is judged and not the header that was
        // left.
        play({"expect crowns", "expect owned"});
    }
};

TEST_P(LeavingTheLadder, duringTwoLevelsLosesNothing)
{
    enter(ChallengeRules::kSpinMission);
    // 850 crowns fill the first level with 300 and the second with 500, which leaves 50 of the
    // third level's 700.
    leaveAfterSpin(850, 0);
    play({R"(expect text label_progress "50 / 700")"});
}

TEST_P(LeavingTheLadder, afterABigWinWithAnExtraPrizeLosesNothing)
{
    enter("level 80", R"({"type":101,"extra":true})");
    // One level is passed and 50 crowns remain, so the first level takes 600 here, against 300 in
    // the ladder of the spin mission.
    leaveAfterSpin(650, 600'000'000);
    play({R"(expect data user.challenge {"level":2,"exp":50})"});
}

TEST_P(LeavingTheLadder, onTheWayIntoTheEndlessModeLosesNothing)
{
    // Level 30 is the last with a prize of its own. The 25800 crowns have to finish it and one
    // endless level as well to arrive at 32.
    enter("level 80", R"({"type":102,"level":30,"exp":25650})");
    leaveAfterSpin(25800, 0);
    play({"expect data user.challenge.level 32", "expect hidden btn_info"});
}

// The crown appears, flies and is collected; two levels fill and pop; the prizes slide out, and fly.
INSTANTIATE_TEST_SUITE_P(, LeavingTheLadder,
                         testing::Values(0.1, 0.8, 1.4, 2.3, 2.7, 3.3, 4.0, 4.8, 5.6, 6.4));

TEST_F(LadderHeader, leavingDuringTheBoardsShowcaseCallsBack)
{
    enter(ChallengeRules::kSpinMission);
    int calls = 0;
    challenge().getChallengeNode()->showBoardOnUnlock([&] { ++calls; });
    // The button's place is read before the showcase has run on, and is then touched as a bare
    // point instead of being tapped by name.
    Vec2 home = scenario.need("lobby_node.enter_btn").worldCenter();
    play({"step 1", format("touch %g %g", home.x, home.y), "until 5 shown theme_12002", "settle 20"});
    // Exactly one call: leaving must neither drop the callback nor let the showcase's own end run
    // it again.
    EXPECT_EQ(calls, 1);
}

TEST_F(LadderHeader, theLastStarOpensTheLastGuideAndTheNextLadderTakesTheHeadersPlace)
{
    // Level 20 pays the last star, so a single level gained from 19 completes the guide.
    enter("level 19", "");
    play({"expect shown currentProgress.label_progress", "expect hidden sprt_completed"});
    // The spin wins nothing; "almost" has to come before it so that this one stake is enough for
    // the level. The change of is_first to 2 marks the ladder that follows the star guide.
    play({"almost", spinThatWins(0), "tap spin_btn", "until 30 shown sprt_completed",
          "expect shown sprt_finished", "until 20 popup challenge_last_guide_popup", "settle 60",
          "expect data user.challenge.is_first 2", "until 10 crowns", "until 10 rest"});
}

TEST_F(LadderHeader, aStarGuideWhoseTimeRunsOutGivesWayAlsoWhenTheFirstReplyIsLost)
{
    enter("level 12", R"({"seconds":100})");
    // The guide lasts 100 seconds, and the wait of 130 leaves 30 more for the client to ask again
    // after its first reset_challenge has gone unanswered.
    play({"silence reset_challenge", "until 130 data user.challenge.is_first 2", "until 10 crowns"});
}

TEST_F(LadderHeader, thePageOfACompletedStarGuideGivesWayToThatOfTheNextLadder)
{
    // This test does not use enter, since the page is opened from the lobby. Level 9 lies behind
    // the eight stars, so the guide is complete from the start. The reply is held back for 9.5
    // seconds, which leaves time to see the old page first; the wait of 10 then covers its
    // arrival.
    play({"level 19", R"(ladder {"level":9,"exp":0,"target":4})", "late reset_challenge 9.5", "start",
          "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002", "tap events_node.events",
          "step 1", "tap page_3.toggle_btn", "step 1", "tap tab_3.toggle_btn",
          "until 1 shown first_star_challenge", "until 10 data user.challenge.is_first 2",
          "until 2 shown challenge_main"});
}

TEST_F(LadderHeader, thePrizeGrowsWithThePlayersLevel)
{
    enter("level 79", R"({"type":102})");
    // The spin itself wins nothing, so the growth from 3.03M to 3.63M comes from the level it
    // brings.
    play({R"(expect text node_prize.coins.num "3.03M")", "almost", spinThatWins(0), "tap spin_btn",
          R"(until 20 text node_prize.coins.num "3.63M")"});
}

TEST_F(LadderHeader, aBlockThatIsRefreshedDuringACollectionShowsAfterIt)
{
    enter(ChallengeRules::kSpinMission);
    // The merge falls into the flight of the 100 crowns. The label has to end at the refreshed 250
    // of 300; the collection's own 100 must not overwrite it.
    play({"crowns 100", spinThatWins(0), "tap spin_btn", "until 10 shown spineChallengeToken",
          R"(merge user.challenge {"exp":250})"});
    EventCenter::pushEvent(EVENTNAMES::USER::BLOCKS_REFRESHED);
    play({R"(until 5 text label_progress "250 / 300")"});
}

TEST_F(LadderHeader, aNewDayInTheSameRoundLiftsTheSettleState)
{
    // An ordinary round settles during its last 300 seconds, so one of 360 seconds shows the mask
    // within the first 60.
    enter("level 80", R"({"type":102,"seconds":360})");
    play({"until 60 shown node_mask2", "until 1 hidden node_progress.node_clock"});
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY);
    // The mask goes at once, while the clock may take up to a second. The tap then proves that the
    // progress button works again.
    play({"expect hidden node_mask2", "until 1 shown node_progress.node_clock", "settle 20",
          "tap btn_progress", "until 1 shown node_move"});
}

TEST_F(LadderHeader, aHeaderThatIsBuiltDuringASpinOpensNoDialog)
{
    enter(ChallengeRules::kSpinMission);
    // The reply takes 3 seconds, so the spin is still under way when the header is rebuilt after
    // 0.5 and when the button is checked a second later.
    play({"late batch_spin 3", "tap spin_btn", "step 0.5"});
    EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER);
    play({"step 1"});
    // The node is fetched after the event, because the button in question belongs to the header
    // that has just been built.
    EXPECT_FALSE(challenge()
                     .getChallengeNode()
                     ->need<Button>("root.node_progress.content_node.currentProgress.btn_info")
                     .isTouchable());
}

TEST_F(LadderHeader, callbacksThatWaitForACollectionRunOnceWhetherItEndsOrTheHeaderGoes)
{
    enter(ChallengeRules::kBigWinMission);
    for (bool isReplaced : {false, true}) {
        SCOPED_TRACE(isReplaced);
        // The callbacks hold this counter by reference, so they have to run before the pass ends;
        // the 3 seconds below leave time for that.
        int calls = 0;
        challenge().onCollectClashReward({{"challenge_res", {{"delta_token", 5}}}});
        // Set by hand, as no spin runs here that would bring a crown to the screen.
        challenge().tokenShowFlag = Ports::Challenge::kTokenShown;
        challenge().tryCollectToken();
        for (int caller = 0; caller < 2; ++caller)
            EventCenter::pushEvent(
                EVENTNAMES::CHALLENGE::START_ADD_PROGRESS,
                {{"callback", Value::function([&](const Value&) { return Value(++calls); })}});
        play({"step 0.5"});
        EXPECT_EQ(calls, 0);
        // The second pass takes the header away in mid-collection. Both waiting callers must still
        // be called, once each, which makes 2.
        if (isReplaced) EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER);
        play({"step 3", "expect gone spineChallengeToken"});
        EXPECT_EQ(calls, 2);
        EXPECT_FALSE(challenge().getChallengeNode()->inCollectToken);
    }
}

TEST_F(LadderHeader, aRecordWhoseCrownNeverComesIsPlayedWithoutIt)
{
    enter(ChallengeRules::kSpinMission);
    // Unlike the test above, this one leaves tokenShowFlag alone, so the record has to be played
    // after a wait, without a crown to collect.
    challenge().onCollectClashReward({{"challenge_res", {{"delta_token", 5}, {"exp", 5}}}});
    play({R"(until 6 text label_progress "5 / 300")", "step 0.5"});
    EXPECT_FALSE(challenge().getChallengeNode()->inCollectToken);
}

TEST_F(LadderHeader, theBoardsShowcaseCallsBackAlsoWhenAGuideCutsItShort)
{
    enter(ChallengeRules::kSpinMission);
    int calls = 0;
    challenge().getChallengeNode()->showBoardOnUnlock([&] { ++calls; });
    // The touch comes while no guide has ended and must not close the board: node_move is still
    // shown, and the callback is due between the third and the fourth second.
    play({"step 2", "touch 20 500", "step 1", "expect shown node_move"});
    EXPECT_EQ(calls, 0);
    play({"step 1"});
    EXPECT_EQ(calls, 1);
    challenge().getChallengeNode()->showBoardOnUnlock([&] { ++calls; });
    // After this event the same touch does close the board, within a second, and the callback has
    // to come with it.
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::GUIDE_END);
    play({"touch 20 500", "until 1 hidden node_move"});
    EXPECT_EQ(calls, 2);
}

TEST_F(LadderHeader, aMissionPassBoostShowsItsRateAndSpins)
{
    enter(ChallengeRules::kSpinMission);
    play({"expect gone label_mul"});
    // provideValue takes the node by reference, so this pointer keeps it alive for the whole test.
    auto pass = std::make_shared<Node>();
    for (const char* question :
         {"MissionPassControl.getIsOpenMPChallengeBuff", "MissionPassControl.getMPChallengeBuffActivated"})
        Services::provideValue(question, *pass, [](const Value&) { return true; });
    // The rate 0.07 is shown as "+7%". Zero spins go with the singular, "(0 SPIN)".
    for (auto [spins, text] : {std::pair{2, "(2 SPINS)"}, {0, "(0 SPIN)"}}) {
        play({format(R"(merge user.challenge {"buff_rate":0.07,"buff_num":%d})", spins)});
        challenge().getChallengeNode()->refreshMPExtraTokenArea();
        play({R"(expect text label_mul "+7%")", format(R"(expect text label_spins "%s")", text)});
    }
    play({"tap btn_tip", "until 1 shown node_tip"});
}

} // namespace
