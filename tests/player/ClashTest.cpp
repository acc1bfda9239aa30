/*
 * Checks the clash from its rules up to a whole round on the server. The first tests call the
 * rules directly: how a pot is settled, how an opponent's lists or seed become a curve over time,
 * and how his coins are written. The fixture then sends commands to a server in virtual time,
 * where a round runs from a spin's offer through its acceptance and the counted spins to the
 * collected reward. The last test settles the same round with the rules and expects the server's
 * prize to agree.
 */
#include "server/commands/BigGuyClash/Clash.h"
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "rules/BigGuyClash/ClashOpponent.h"
#include "rules/BigGuyClash/ClashRules.h"
#include "server/Command.h"
#include "server/Levels.h"
#include "server/commands/Challenge/Ladder.h"
#include "src/Systems/BigGuyClash/MatchCoins.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

TEST(Clash, thePotIsSharedByBananasAndTiesGoToWhoWasFirst)
{
    // The two sides of a round share one pot: 2045 + 455 = 2500. The figures fit half for the
    // winner and half by bananas, 1250 + 1250 * 70 / 110 = 2045.45, with the loser's 454.5 rounded
    // up to 455. A loser with 8 gets nothing and the winner takes the whole 1000. A tie at 50 is
    // won at time 100, when the opponent finished too, but lost at 101. With 29 against 12 there
    // is nothing to win.
    const struct {
        double own, other, ownTime;
        bool hasWon;
        double prize;
    } rounds[] = {{70, 40, 0, true, 2045},   {40, 70, 0, false, 455},  {45, 8, 0, true, 1000},
                  {8, 45, 0, false, 0},      {50, 50, 100, true, 750}, {50, 50, 101, false, 250},
                  {130, 125, 0, true, 3774}, {9, 9, 0, true, 0},       {29, 12, 0, true, 0}};
    for (const auto& [own, other, ownTime, hasWon, prize] : rounds) {
        auto result =
            ClashRules::settle({{"current", own}, {"update_ts", ownTime}, {"robot_final_ts", 100}}, other);
        EXPECT_EQ(result.hasWon, hasWon) << own << " against " << other;
        EXPECT_EQ(result.prize, prize) << own << " against " << other;
    }
    // Without a final time for the opponent the tie goes to the player, even at 101.
    EXPECT_TRUE(ClashRules::settle({{"current", 50}, {"update_ts", 101}}, 50).hasWon);
}

TEST(Clash, theOpponentFollowsTheServersListsAndEndsAtHisFinalTotal)
{
    auto opponent =
        ClashOpponent::buildRobotDataFromClash({{"robot_time_list", Value::list({5, "20", "x", 60, 1900})},
                                                {"robot_score_list", Value::list({1, 11, 12, 36, 40, 99})},
                                                {"robot_balance", 700}});
    // The unreadable "x" drops out together with its score 12, so 11 holds from 20 until 60. At 60
    // he jumps to 40, the score whose own time, 1900, lies beyond the round's 1800 seconds; 99 has
    // no time at all. After that there is no next update.
    const struct {
        double offset, bananas;
        std::optional<double> next;
    } moments[] = {{-3, 0, 0}, {0, 0, 5}, {5, 1, 20}, {59, 11, 60}, {60, 40, {}}, {1800, 40, {}}};
    for (const auto& [offset, bananas, next] : moments) {
        EXPECT_EQ(opponent.standing(offset, 1800).bananas, bananas) << offset;
        EXPECT_EQ(opponent.standing(offset, 1800).coins, 700) << "without a bet";
        EXPECT_EQ(opponent.getNextRobotUpdate(offset, 1800), next) << offset;
    }
    EXPECT_EQ(opponent.getRobotRefreshTs(12), 20);
    EXPECT_EQ(opponent.getRobotRefreshTs(0), 0);
}

TEST(Clash, aSeedGivesTheSameBelievableOpponentEachTime)
{
    for (int seed = 0; seed < 300; ++seed) {
        auto curve = ClashOpponent::generateRobotData(seed, 1000, 100).curve();
        // Seeds that differ by 2^20 must give the same opponent, so the higher bits of a seed play
        // no part.
        auto again = ClashOpponent::generateRobotData(seed + (1 << 20), 1000, 100).curve();
        ASSERT_EQ(curve.size(), again.size());
        EXPECT_EQ(curve.back().coins, again.back().coins);
        EXPECT_TRUE(curve.back().bananas >= 60 && curve.back().bananas < 155) << seed;
        for (size_t i = 1; i < curve.size(); ++i) {
            ASSERT_GT(curve[i].time, curve[i - 1].time);
            ASSERT_GE(curve[i].bananas, curve[i - 1].bananas);
            ASSERT_GE(curve[i].coins, 0) << "a poor opponent has a huge win in time";
        }
    }
}

TEST(Clash, theOpponentsCoinsAreWrittenInThePlayersUnit)
{
    const std::pair<double, const char*> rows[] = {
        {12'345, "12,345: 11,110 - 13,579"},    {100'000, "100K: 90.0K - 110K"},
        {999'999, "999K: 899K - 1,099K"},       {1'050'000, "1.05M: 945K - 1.15M"},
        {1'200'000, "1.20M: 1.08M - 1.32M"},    {12'345'678, "12.3M: 11.1M - 13.5M"},
        {1'234'567'890, "1.23B: 1.11B - 1.35B"}};
    // The opponent's amount takes its unit from the player's text, so beside 999K stands 1,099K
    // and not 1.09M. Only when it falls below a million does it go down a unit, as 945K beside
    // 1.05M. Digits are cut, not rounded: 1,155,000 becomes 1.15M.
    for (const auto& [coins, texts] : rows) {
        std::string own = MatchCoins::formatMatchCoinsPlayer(coins);
        EXPECT_EQ(own + ": " + MatchCoins::formatMatchCoinsRobot(std::floor(coins * 0.9), own) + " - " +
                      MatchCoins::formatMatchCoinsRobot(std::floor(coins * 1.1), own),
                  texts);
    }
    EXPECT_EQ(MatchCoins::formatMatchCoinsRobot(1'130'000, "1.20M"), "1.13M");
}

/// A player of the clash's level in the small theme, who asks the server directly.
struct ClashOnServer : testing::Test {
    ClashOnServer()
    {
        Clock::useVirtual(1767225600); // a ladder's round begins
        server.calendar.addTrial(Clash::kSwitch, Clock::wall());
        guest = server.enter([this](std::string_view command, const Value& fields) {
            replies.set(command, fields.deepCopy());
        });
        ask("login", {{"uuid", "phone"}});
        Levels::startAt(player(), ClashRules::kUnlockLevel);
        player().coins = 1e12;
        ask("login", {{"uuid", "phone"}});
        ask("enter_theme", {{"theme_id", 1}});
    }
    Value ask(const char* command, const Value& fields = Value::table())
    {
        // The server answers within this call, and the callback files the answer under its
        // command. If none came, the previous answer to the same command would be returned.
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        return replies[command];
    }
    Value spin(double bet, double betsWon)
    {
        // Lays out the outcome of the next spin, so that its win is an exact multiple of the bet.
        // Lists in a Value count from 1.
        server.lay(
            "batch_spin",
            {{"list",
              Value::list({{{"base_win", bet * betsWon}, {"free_game", false}, {"bonus_game", false}}})}});
        return ask("batch_spin", {{"bet", bet}})["list"][1];
    }
    Value join()
    {
        // The order is fixed: a spin makes the offer, trigger_clash takes it up, and only then
        // does start_new_clash begin a round.
        EXPECT_TRUE(spin(1e4, 1)["trigger_clash_crown"]);
        ask("trigger_clash");
        return ask("start_new_clash", {{"choice", 1}})["clash"];
    }
    Player& player() const { return *guest->player; }
    Ladder ladder() const { return {player(), static_cast<int64_t>(Clock::wall())}; }

    // Declared before the server, so it outlives it: the guest's callback writes here.
    Value replies = Value::table();
    GameServer server{Files::temporaryFolder("clash"), 3};
    std::shared_ptr<Guest> guest;
};

TEST_F(ClashOnServer, onlyTheLatestSpinsOfferStartsARoundAndAnAbandonedOneFreesTheLadder)
{
    EXPECT_TRUE(ask("start_new_clash", {{"choice", 1}})["error"]);
    spin(1e4, 1);
    EXPECT_GT(ask("trigger_clash")["challenge"]["extra_prize_freeze"].number(), 0);
    // This further spin lets the offer lapse. The ladder is free again, and neither trigger_clash
    // nor start_new_clash works any more.
    EXPECT_FALSE(spin(1e4, 1)["trigger_clash_crown"]) << "offers pause";
    EXPECT_FALSE(ladder().isFrozen());
    EXPECT_EQ(ask("trigger_clash")["err_code"], 1);
    EXPECT_TRUE(ask("start_new_clash", {{"choice", 1}})["error"]);
}

TEST_F(ClashOnServer, bananasGoByWinAndBetAndTheirCrownsReachTheLadderOnce)
{
    Value round = join();
    double lower = round["boost_bet"][1].number(), upper = round["boost_bet"][2].number(), total = 0;
    const struct {
        double bet, betsWon, bananas;
    } spins[] = {{1e4, 30, 0},    {lower, 0, 0}, {lower, 0.5, 1}, {lower, 10, 10},
                 {lower, 25, 25}, {upper, 9, 2}, {upper, 25, 50}};
    // Each spin is checked by the running total, which ends at 88. The macro evaluates its
    // arguments once, so the addition inside it is made once per row. The same win of 25 bets
    // brings 25 bananas at the lower bet and 50 at the upper.
    for (const auto& [bet, betsWon, bananas] : spins)
        EXPECT_EQ(spin(bet, betsWon)["clash"]["current"].number(), total += bananas) << bet << " " << betsWon;
    Clock::advance(ClashRules::kRoundTime);
    // A spin after the end must not count: the total below leaves it out.
    spin(upper, 25);

    // The record dates from the start of the round and needs the final total. The opponent is
    // rebuilt from the same record, which gives the curve that the server used.
    round.set("current", total);
    double other = ClashOpponent::buildRobotDataFromClash(round).standing(1800, 1800).bananas;
    Value reply = ask("collect_clash_reward");
    EXPECT_EQ(reply["challenge_res"]["delta_token"], ClashRules::settle(round, other).prize);
    EXPECT_FALSE(reply["crown_transfer"] == 1 || ladder().isFrozen());
    EXPECT_TRUE(ask("collect_clash_reward")["error"]);
}

} // namespace
