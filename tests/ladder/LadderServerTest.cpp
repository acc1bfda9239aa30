/*
 * Sends commands straight to the game server and checks which crowns, levels and prizes its ladder
 * grants, with no client between. Time is virtual, so a test crosses days by advancing the clock.
 * logIn or beginRound has to come first, since it creates the guest and the player that the other
 * helpers use. From then on spin and earn lay the next result and ask for it, and the answers are
 * read from the reply or from the player's own record.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "rules/Challenge/ChallengeRules.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/commands/Challenge/Ladder.h"
#include "server/commands/Challenge/LadderPlans.h"

#include <gtest/gtest.h>

namespace {

/// A player in the small theme, who asks the server directly.
struct LadderServer : testing::Test {
    // The virtual clock is set to this at login, so a round from beginRound ends exactly two days
    // after it.
    static constexpr int64_t kRoundStart = 1767225600;

    void logIn(int64_t level)
    {
        Clock::useVirtual(kRoundStart);
        // Set before the login, because the login is what creates the player. The coins are plenty
        // for the stakes of the tests.
        server.onNewPlayer = [level](Player& newcomer) {
            Levels::startAt(newcomer, level);
            newcomer.coins = 1e13;
        };
        // The copy is deep because tables are shared: a later change to the player's record would
        // otherwise alter a reply that a test has kept.
        guest = server.enter([this](std::string_view command, const Value& fields) {
            replies.set(command, fields.deepCopy());
        });
        ask("login", {{"uuid", "phone"}});
        ask("enter_theme", {{"theme_id", 1}});
    }
    void beginRound(int missionType, bool hasExtraPrizes)
    {
        // At level 100 the player gets an ordinary ladder, which here replaces whatever the login
        // began.
        logIn(100);
        ladder().begin(LadderPlans::ordinary(
            player(), {kRoundStart, kRoundStart + 2 * Days::kSeconds, missionType, hasExtraPrizes}));
    }
    // Gives the latest reply to this command. An earlier one stays in place if the server does not
    // answer, so a test for silence would have to clear it first.
    Value ask(const char* command, const Value& fields = Value::table())
    {
        // A fresh number for each request, so that none passes for a repetition of the one before.
        fields.set("request_id", ++requests);
        server.receive(*guest, Value::list({command, fields}));
        return replies[command];
    }
    /// A spin that starts no feature and wins so many bets; at the usual bet unless one is given.
    Value spin(double wonBets = 0, double bet = 0)
    {
        if (bet == 0) bet = Levels::defaultBet(player());
        // One zero byte, the mark for a field that is absent. The length is given because the text
        // would otherwise end before that byte.
        std::string_view removed("\0", 1);
        Value result{{"base_win", wonBets * bet}, {"free_game", removed}, {"bonus_game", removed}};
        // The result has to be laid before the request that draws it. Lists count from 1, as the
        // index in the next line shows.
        server.lay("batch_spin", {{"list", Value::list({result})}});
        return ask("batch_spin", {{"bet", bet}})["list"][1];
    }
    Value earn(double crowns)
    {
        // Fixes the number of crowns for the spin that follows, which wins nothing and still pays
        // its stake.
        ladder().notes().set("sure_crowns", crowns);
        return spin()["challenge_res"];
    }
    Player& player() const { return *guest->player; }
    // Built anew on each call with the time of that moment; a ladder kept across Clock::advance
    // would go by the old time.
    Ladder ladder() const { return {player(), static_cast<int64_t>(Clock::wall())}; }
    // Shares its tables with the player's record, so a set on the result changes the running
    // round.
    Value block() const { return player().data["challenge"]; }

    // Declared before the server, whose replies are written here, so that it is destroyed after
    // it.
    Value replies = Value::table();
    int requests = 0;
    GameServer server{Files::temporaryFolder("ladder_server"), 5};
    std::shared_ptr<Guest> guest;
};

TEST_F(LadderServer, aNewPlayerClimbsTheStarGuideByHisLevelsAndThenGetsTheBombGuide)
{
    logIn(1);
    EXPECT_EQ(replies["login"]["challenge"]["is_first"], 1);
    EXPECT_EQ(ask("reset_challenge")["challenge"]["is_first"], 1) << "it is not over";
    Value starsEnd = block()["next_round_ts"];
    Clock::advance(5 * Days::kSeconds);
    std::vector<int> paidAt;
    // Each spin may bring a level, and the levels that complete a star are noted. Eight stars lead
    // to ladder level 9.
    while (player().level < 20)
        if (spin()["challenge_res"]["target_complete"]) paidAt.push_back(static_cast<int>(player().level));
    EXPECT_EQ(paidAt, (std::vector{2, 3, 5, 7, 10, 13, 16, 20}));
    EXPECT_EQ(block()["level"], 9);

    EXPECT_EQ(ask("reset_challenge")["challenge"]["is_first"], 2);
    EXPECT_FALSE(block()["next_round_ts"] == starsEnd) << "a client tells ladders apart by their ends";
    EXPECT_TRUE(spin(10)["challenge_res"]["target_complete"]);
    EXPECT_EQ(ask("reset_challenge")["challenge"]["level"], 2) << "a reset never renews prizes";
    // The guide counts up to its end, unlike an ordinary round. The 61 seconds that follow lead
    // one second past it.
    Clock::advance(2 * Days::kSeconds - 60);
    EXPECT_TRUE(spin(10)["challenge_res"]) << "the last minutes of a guide count";
    Clock::advance(61);
    EXPECT_TRUE(ask("keepalive")["challenge"] == false);

    // From here an ordinary ladder follows, with its thirty prizes.
    Levels::startAt(player(), 70);
    EXPECT_EQ(spin()["challenge"]["prize_list"].length(), 30u);
}

TEST_F(LadderServer, crownsNeedTheTargetBetAndTheMissionsDeed)
{
    beginRound(ChallengeRules::kBigWinMission, false);
    double target = block()["mission"]["target_bet"].number();
    // Ten times the bet is the least that counts as a big win; 9.9 falls just short.
    EXPECT_FALSE(spin(9.9)["challenge_res"]);
    // The first entry of the bets lies below the target bet, so the same tenfold win earns
    // nothing.
    EXPECT_FALSE(spin(10, Levels::bets(player())[1].number())["challenge_res"]);
    EXPECT_EQ(spin(10, target)["challenge_res"]["delta_token"], 248) << "a quarter of the usual bet";
    EXPECT_EQ(spin(10)["challenge_res"]["delta_token"], 1000);
    ladder().freeze();
    EXPECT_FALSE(spin(10)["challenge_res"]) << "a clash runs";
    ladder().thaw();
    // Exactly 300 seconds before the end is already part of the settling. Another 300 reach the
    // end, where the next spin brings a new ladder.
    Clock::advance(2 * Days::kSeconds - 300);
    EXPECT_FALSE(spin(10)["challenge_res"]) << "the round settles";
    Clock::advance(300);
    EXPECT_EQ(spin()["challenge"]["level"], 1);
}

TEST_F(LadderServer, aRoundThatAsksForLargerBetsThanThePlayerHasGoesByHis)
{
    beginRound(ChallengeRules::kBigWinMission, false);
    // These calls write into the running round. A tenfold win at the usual bet has to give the
    // same 1000 crowns as in an untouched one.
    block()["mission"].set("target_bet", Levels::defaultBet(player()) / 2); // once the lowest that counts
    block().set("system_mul_1m", Levels::defaultBet(player()) * 0.4);
    EXPECT_EQ(spin(10)["challenge_res"]["delta_token"], 1000);
}

TEST_F(LadderServer, levelsOfOneSpinArePaidTogetherAndTheEndlessModeFollows)
{
    beginRound(ChallengeRules::kSpinMission, false);
    block().set("prize_list", json::parse(R"([{"coins":100},{"coins":20,"chips":5},{"chips":1}])").value);
    block().set("endless_prize", {{"chips", 1000}});
    // The stake is taken off beforehand, so that the comparison below is left with the prizes
    // alone.
    double coins = player().coins - Levels::defaultBet(player()), chips = player().chips;
    // 850 less 300 and 500 leaves 50 at level 3. The two levels passed pay 100 and 20 coins, hence
    // a win of 120, and 5 chips.
    Value record = earn(850);
    EXPECT_TRUE(
        record.sameAs(json::parse(R"({"delta_token":850,"target_complete":[300,500],"level":3,"exp":50,
                                              "target":700,"win":120,"delta_chips":5})")
                          .value))
        << json::write(record);
    EXPECT_EQ(player().coins, coins + 120);
    EXPECT_EQ(replies["batch_spin"]["list"][1]["coins"], player().coins);
    // With the 50 in hand, 650 crowns complete level 3 and twice 700 complete two endless levels,
    // which ends at 6. The chips add up to 5 + 1 + 2 * 1000 = 2006.
    EXPECT_EQ(earn(650 + 2 * 700)["level"], 6);
    EXPECT_EQ(player().chips, chips + 2006);
}

TEST_F(LadderServer, anExtraPrizeIsWonOnlyInTimeAndItsClockCannotBeWoundBack)
{
    beginRound(ChallengeRules::kSpinMission, true);
    // The client's ts is ignored: the first extra prize runs for 3600 seconds by the server's
    // clock.
    EXPECT_EQ(ask("set_challenge_extra_ts", {{"ts", 2e9}})["challenge"]["extra_prize_ts"],
              kRoundStart + 3600);
    // The very last second still counts as in time.
    Clock::advance(3600);
    Value won = earn(300);
    EXPECT_EQ(won["is_cur_extra"], 1);
    EXPECT_EQ(won["delta_chips"], won["extra_prize_list"][1]["chips"]);

    Clock::advance(100); // of 180 seconds
    ladder().freeze();
    Clock::advance(1800);
    // The 1800 frozen seconds do not count, so 180 less 100 leaves 80. Asking again must not start
    // the clock afresh.
    ladder().thaw();
    EXPECT_EQ(ask("set_challenge_extra_ts")["challenge"]["extra_prize_ts"], Clock::wall() + 80);
    Clock::advance(81);
    // One second too late for the extra prize of level 2, whereas level 3 is passed by the same
    // spin and gets its own. That makes one entry in the list.
    Value missed = earn(500 + 700);
    EXPECT_EQ(missed["is_cur_extra"], 0);
    EXPECT_EQ(missed["extra_prize_list"].length(), 1u) << "the level after it was passed in no time";
    EXPECT_FALSE(missed["win"]);
}

TEST_F(LadderServer, everyPrizeOfAWholeLadderCanBePaid)
{
    beginRound(ChallengeRules::kSpinMission, true);
    // Enough crowns to pass all thirty levels and at least one endless level in a single spin, so
    // no extra prize runs out on the way.
    Value record = earn(400'000);
    EXPECT_GT(record["level"].integer(), 31);
    EXPECT_EQ(record["extra_prize_list"].length(), 30u);
    // The booster is counted in minutes, hence the 60.
    EXPECT_EQ(block()["_double_xp_ts"], Clock::wall() + 60 * record["exp_booster"].number());
}

} // namespace
