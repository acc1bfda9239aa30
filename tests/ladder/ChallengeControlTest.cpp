/*
 * Tests the challenge ladder's client side: what ChallengeControl reads from its block, how it
 * merges replies, how prizes are drawn, and which system holds the place above the reels. Most
 * tests replace the whole block with setBlock() and then let hear() deliver a partial one, so
 * fields that a message leaves out stay as they were. The order of messages matters, because a
 * round is told apart by its next_round_ts and an answer may arrive after newer news.
 */
#include "src/Systems/Challenge/ChallengeControl.h"
#include "engine/core/Json.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "tests/activity/Events.h"

namespace {

struct LadderModel : Events {
    static ChallengeControl& challenge() { return ChallengeControl::getInstance(); }
    static void setBlock(const char* text) { Keeper::replace({{"challenge", json::parse(text).value}}); }
};

TEST_F(LadderModel, previewsTheCrownsOfABet)
{
    struct {
        const char* block;
        double bet;
        // Crowns grow more slowly than the bet: for type 101 ten times the bet gives five times
        // the crowns. A missing old_math_flag is not the same as 0, which halves the 1000 to 500.
        // An unknown type or a missing mission gives 0, and so does a bet of 0 with a
        // system_mul_1m of 0.
        int crowns;
    } cases[] = {
        {R"({"mission":{"type":102}})", 2.3, 114},
        {R"({"mission":{"type":102}})", 100, 556},
        {R"({"mission":{"type":102}})", 5000, 1000},
        {R"({"mission":{"type":102},"system_mul_1m":1000})", 10'000, 500},
        {R"({"mission":{"type":101}})", 1, 200},
        {R"({"mission":{"type":101}})", 10, 1000},
        {R"({"mission":{"type":101},"old_math_flag":0})", 10, 500},
        {R"({"mission":{"type":100}})", 10, 0},
        {R"({"mission":{"type":102},"system_mul_1m":0})", 0, 0},
        {"{}", 10, 0},
    };
    for (const auto& [block, bet, crowns] : cases) {
        setBlock(block);
        EXPECT_EQ(challenge().getTokenNum(bet), crowns) << block << " at " << bet;
    }
}

TEST_F(LadderModel, theEndlessModeHasOnePrizeAndNoExtraPrize)
{
    setBlock(R"({"level":3,"prize_list":[{"coins":1},{"cash":2},{"chips":3}],"endless_prize":{"chips":9},
                 "extra_prize":{"chips":4},"difficulty_level":7,"mission":{"type":101}})");
    // The cash of 2 is turned into coins at the player's rate; the single coin of the first level
    // is not added.
    EXPECT_EQ(challenge().getGrandPrize(), 2 * DataCenter::get("user.one_dollar_coins").number());
    EXPECT_EQ(challenge().getExtraPrize()["chips"], 4);
    // 30 still gets a time, 80 minutes from now, while 31 gets none.
    EXPECT_EQ(challenge().getExtraPrizeSystemTs(30), now() + 80 * 60);
    EXPECT_EQ(challenge().getExtraPrizeSystemTs(31), 0);

    // Level 4 is one past the three entries of prize_list, and that is what starts the endless
    // mode. The message brings only the level; the prizes are still those of the block above.
    hear("keepalive", {{"challenge", {{"level", 4}}}});
    EXPECT_EQ(challenge().getLevelPrize()["chips"], 9);
    EXPECT_TRUE(challenge().getExtraPrize().empty());
    challenge().setExtraPrizeBeginTs();
    play({"step 1", "expect unsent set_challenge_extra_ts"});
}

TEST_F(LadderModel, aLateAnswerAboutTheCountdownTakesBackNoLevel)
{
    setBlock(R"({"level":3,"exp":40,"extra_prize_ts":900,"next_round_ts":5000})");
    // Same round, but older than what is known: taking it over would put level 3 back to 2 and the
    // time from 900 to 600.
    hear("set_challenge_extra_ts",
         {{"challenge", {{"level", 2}, {"exp", 10}, {"extra_prize_ts", 600}, {"next_round_ts", 5000}}}});
    EXPECT_EQ(challenge().getCurLevel(), 3);
    EXPECT_EQ(challenge().getData()["extra_prize_ts"], 900);

    // The server tells a new round once, with whatever reply is next.
    hear("set_challenge_extra_ts",
         {{"challenge", {{"level", 1}, {"exp", 5}, {"extra_prize_ts", 0}, {"next_round_ts", 9000}}}});
    // A later next_round_ts means a new round, and then the lower level and the time of 0 are
    // right and must be taken.
    EXPECT_EQ(challenge().getCurLevel(), 1);
    EXPECT_EQ(challenge().getNextRoundTs(), 9000);
    hear("set_challenge_extra_ts",
         {{"challenge", {{"level", 1}, {"extra_prize_ts", 600}, {"next_round_ts", 5000}}}});
    EXPECT_EQ(challenge().getData()["extra_prize_ts"], 0) << "that of the round before";
}

TEST_F(LadderModel, theExtraPrizeIsPromotedOnceARound)
{
    auto isDueIn = [](double roundEnd, const Value& extraTs) {
        hear("keepalive", {{"challenge", {{"next_round_ts", roundEnd}, {"extra_prize_ts", extraTs}}}});
        return challenge().isExtraPrizePromotionDue();
    };
    // Without a known time the promotion is not due; a time of 0 means that the extra prize has
    // not been started.
    EXPECT_FALSE(isDueIn(5000, {}));
    EXPECT_TRUE(isDueIn(5000, 0));
    challenge().markExtraPrizePromotionShown();
    EXPECT_FALSE(isDueIn(5000, 0));
    // The mark holds for one round end only, so 6000 makes the promotion due again.
    EXPECT_TRUE(isDueIn(6000, 0));
}

TEST_F(LadderModel, aResetCallsBackOnceWhateverBecomesOfItsReply)
{
    int calls = 0;
    challenge().resetChallenge([&] { ++calls; });
    EXPECT_EQ(calls, 1) << "outside of guides nothing is sent";
    // Brings the player to where a reset is really sent, so that the faults below have a request
    // to act on.
    User::getInstance().setLevel(20);
    for (const char* fault : {"step 0", "silence reset_challenge", "twice reset_challenge",
                              R"(refuse reset_challenge {"error":"no"})", "line down"}) {
        calls = 0;
        play({fault});
        // Two callers ask before a reply can come, and each must be called once: not twice for a
        // doubled reply, and not never for a silent one. With silence only the passing of time can
        // release them, which is why the step is as long as 11.
        for (int caller = 0; caller < 2; ++caller) challenge().resetChallenge([&] { ++calls; });
        play({"step 11"});
        EXPECT_EQ(calls, 2) << fault;
    }
}

TEST_F(LadderModel, aPrizeIsShownByItsLeadingKind)
{
    auto cellsOf = [](const char* prize) {
        auto holder = std::make_shared<Node>();
        ChallengeArt::createCommonReward(json::parse(prize).value, *holder);
        std::string cells;
        // Writes the cells as name and number, so that their choice, order and text are compared
        // at once.
        for (const auto& cell : holder->children())
            cells += cell->name() + ":" + cell->need<Label>("num").text() + " ";
        return cells;
    };
    // One kind is picked from a mixed prize: tokens and boosters go before coins, and b_coins
    // before chips. Card packs share a single cell, while stamps get one for each entry. A token
    // that is not known gets no cell.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"coins":5,"50040_token":3})", "50040_token:3 "},
        {R"({"coins":5,"exp_booster":10})", "exp_booster:10 MIN "},
        {R"({"chips":2,"b_coins":7})", "coins:7 "},
        {R"({"card_pack":[[3,1],[1,2]]})", "card_1:2 "},
        {R"({"card_pack":[[3,1],[4,2]]})", "card_2:3 "},
        {R"({"stamp_list":[[1,2],[3,4]]})", "stamp_1:2 stamp_3:4 "},
        {R"({"odd_token":1})", ""},
    };
    for (const auto& [prize, cells] : cases) EXPECT_EQ(cellsOf(prize), cells) << prize;
    DataCenter::set("user.booster_info.tenfold_xp_status", 1);
    // With this status set the booster is passed over, and the coins behind it are shown instead.
    EXPECT_EQ(cellsOf(R"({"coins":5,"exp_booster":10})"), "coins:5 ");
}

TEST_F(LadderModel, listsOnlyTheTokensOfEventsThatCanBePlayed)
{
    // Of the two numbered events only this one runs, so the 50040 token drops out. Coins are no
    // token, and the token for returning players needs no running event.
    run({{5004804}});
    auto tokens = ChallengeControl::getBTokenInfoList(
        {{"welcome_back_new_token", 1}, {"50040_token", 2}, {"5004804_token", 3}, {"coins", 4}});
    ASSERT_EQ(tokens.size(), 2u);
    EXPECT_EQ(tokens[0].act_id, 5004804);
    EXPECT_EQ(tokens[1].act_id, "user_back_4");
}

TEST_F(LadderModel, theHolderAboveTheReelsChangesItsNodeOnlyWhenNothingPlays)
{
    struct Shown : SuspensionHeaderBaseNode {
        bool isBusy() const override { return isPlaying; }
        void setTouchEnabled(bool state) override { isTouchable = state; }
        bool isPlaying = false, isTouchable = true;
    };
    auto& host = SuspensionHeaderControl::getInstance();
    // Shared, because the host keeps the function that reads it and may call it after this test
    // has returned.
    auto isUrgent = std::make_shared<bool>(false);
    auto create = [] { return std::make_shared<Shown>(); };
    host.addSystem({"usual", 8, [] { return true; }, create});
    host.addSystem({"urgent", 9, [isUrgent] { return *isUrgent; }, create});
    play({"visit 12002", "until 20 rest"});
    // The cast to a reference throws if another system holds the place. The handle does not keep
    // the node alive, so it can tell at the end that the node is gone.
    Handle<Shown> usual = dynamic_cast<Shown&>(*host.suspensionNode()->node());

    EventCenter::pushEvent(EVENTNAMES::THEME::HIDE_SUSPENSION_HEADER);
    // Showing the header must not undo the hiding of the holder; only its own event below does.
    EventCenter::pushEvent(EVENTNAMES::THEME::HEADER_SHOW);
    EXPECT_FALSE(usual->isShown() || usual->isTouchable);
    EventCenter::pushEvent(EVENTNAMES::THEME::SHOW_SUSPENSION_HEADER);
    EXPECT_TRUE(usual->isShown() && usual->isTouchable);

    *isUrgent = usual->isPlaying = true;
    // The urgent system has the higher number and would take over at once, but the node shown is
    // still playing.
    host.requestRefresh();
    play({"step 3"});
    EXPECT_EQ(host.getCurrentSystemKey(), "usual");
    usual->isPlaying = false;
    // No second request is made: the refresh asked for earlier has to wait and take effect by
    // itself once the node is idle.
    play({"step 1.1"});
    EXPECT_EQ(host.getCurrentSystemKey(), "urgent");
    EXPECT_FALSE(usual);
}

} // namespace
