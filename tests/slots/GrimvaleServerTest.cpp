/*
 * Checks Grimvale's rules by playing many seeded rounds and its server by talking to it as a
 * client. The rule tests compare payback, features and landed symbols with expected values and
 * with the reel strips the client rolls. The server tests share a fixture that logs a guest in and
 * enters the theme; from then on they spin, read the answer and collect what was won before they
 * go on to the next feature.
 */
#include "bench/GrimvaleSession.h"
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "server/GameServer.h"
#include "src/Common/DataFile.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace {

TEST(GrimvaleRulesTest, paysBackAndBringsEveryFeature)
{
    // Any value of VEXA_LONG selects the long run. In 40,000 spins the payback still varies
    // widely, hence the tolerance of 0.3 instead of 0.015.
    bool isLong = getenv("VEXA_LONG");
    int spins = isLong ? 5'000'000 : 40'000;
    GrimvaleSession session(7), rising(7);
    for (int i = 0; i < spins; ++i) {
        session.spin();
        // The second session calls changeBet before spins 0, 100, 200 and so on, and still has to
        // come to the same payback.
        if (i % 100 == 0) rising.changeBet();
        rising.spin();
    }
    EXPECT_NEAR(static_cast<double>(session.hits) / spins, 0.32, 0.015);
    EXPECT_NEAR(session.paid() / spins, 0.96, isLong ? 0.015 : 0.3);
    EXPECT_NEAR(rising.paid() / spins, 0.96, isLong ? 0.015 : 0.3);
    EXPECT_EQ(session.freeGames.size(), 5u);
    EXPECT_GT(session.wheels, 0);
    EXPECT_GT(session.wildReels, 0);
    EXPECT_GT(session.retriggers, 0);
    if (!isLong) return;
    EXPECT_NEAR(static_cast<double>(session.grands) / static_cast<double>(session.wheels), 0.1, 0.025)
        << "the wheel shows it on one sector of ten";
}

/// How often each key shows on a reel, and how many wilds in a row at most.
struct ReelContents {
    void add(const std::vector<int>& keys)
    {
        int run = 0;
        for (int key : keys) {
            ++counts[key];
            ++all;
            // Key 1 is the wild. The keys 1, 1, 5, 1 give runs of 1, 2, 0 and 1, so longestStack
            // is 2. The run starts anew with each call, so wilds in two columns added one after
            // the other are not joined.
            longestStack = std::max(longestStack, run = key == 1 ? run + 1 : 0);
        }
    }
    // Needs an add() with at least one key before it, as all is the divisor. A key that was never
    // seen is entered with 0 by the map, which is why this can't be const.
    double share(int key) { return counts[key] / static_cast<double>(all); }

    std::map<int, int> counts;
    int all = 0, longestStack = 0;
};

TEST(GrimvaleRulesTest, whatRollsPastIsWhatLands)
{
    Files::setSearchPaths({"res"});
    Value boards = dataFile::read("theme table", "theme_loading/theme12002/Config/ReelConfig")["board_list"];
    constexpr int kSpins = 40'000, kLastKey = 18, kWithoutWildReels = 5;
    Random random(7);
    Grimvale::Counters counters = Grimvale::kFullMoons;
    for (bool isFree : {false, true}) {
        std::array<ReelContents, 5> landing;
        std::optional<Grimvale::FreeGames> games;
        if (isFree) games = {kWithoutWildReels, 1};
        for (int i = 0; i < kSpins; ++i) {
            Grimvale::Round round = Grimvale::play(random, counters, games);
            for (size_t column = 0; column < landing.size(); ++column)
                landing[column].add(round.board[column]);
        }
        // The config counts reels from 1 and landing from 0, hence the - 1 below.
        for (int column = 1; column <= 5; ++column) {
            std::vector<int> strip;
            for (const Value& key : boards[isFree ? "free" : "base"]["theme_reels"][column].list())
                strip.push_back(static_cast<int>(key.integer()));
            ReelContents rolling, &landed = landing[static_cast<size_t>(column) - 1];
            rolling.add(strip);
            SCOPED_TRACE((isFree ? "free games, reel " : "base game, reel ") + std::to_string(column));
            EXPECT_EQ(rolling.longestStack, landed.longestStack);
            for (int key = 1; key <= kLastKey; ++key) {
                // A rare key could be missing on one side and still stay within 0.01 of its share,
                // so its presence is compared separately.
                EXPECT_EQ(rolling.counts[key] > 0, landed.counts[key] > 0) << "key " << key;
                EXPECT_NEAR(rolling.share(key), landed.share(key), 0.01) << "key " << key;
            }
        }
    }
}

TEST(GrimvaleRulesTest, olderAccountsKeepTheCountersOfTheBetsTheyPlayed)
{
    // The records differ in their second counter alone. With 8 the bet counts as not played and
    // gets the first moons of today; with 9 it has been played, so its 20 stays.
    Value memory{{"10000", {{"fg_spins", Value::list({20, 8, 6, 4})}}},
                 {"20000", {{"fg_spins", Value::list({20, 9, 6, 4})}}}};
    Grimvale().welcome(memory, Value::table());
    EXPECT_EQ(memory["10000"]["fg_spins"][1].number(), Grimvale::kFirstMoons[0]) << "not played yet";
    EXPECT_EQ(memory["20000"]["fg_spins"][1].number(), 20);
}

/// Plays on the server as a client does.
struct GrimvaleServerTest : testing::Test {
    GrimvaleServerTest()
    {
        Clock::useVirtual(1767225600);
        // The callback writes to reply, which is declared before server and guest and so outlives
        // both.
        guest = server.enter([this](std::string_view, const Value& fields) { reply = fields; });
        ask("login", {{"uuid", "phone"}});
        welcome = ask("enter_theme", {{"theme_id", Grimvale::kTheme}});
        // 3,000 bets of 20,000 are 60,000,000, so the tests don't run out of coins.
        guest->player->coins = 1e13;
    }
    // Relies on the server answering before receive() returns. Clearing reply first keeps an old
    // answer from passing for a new one, and the deep copy keeps the result independent of later
    // replies.
    Value ask(const char* command, const Value& fields = Value::table())
    {
        reply = {};
        server.receive(*guest, Value::list({command, fields}));
        return reply.deepCopy();
    }
    Value spin(double bet)
    {
        // The answer holds a list of results, counted from 1. The id goes up with each spin and
        // collect, so no two requests share one.
        return ask("batch_spin", {{"bet", bet}, {"request_id", ++requests}})["list"][1];
    }
    // The tests use type 0 to end free games and type 1 to end the wheel.
    void collect(int type) { ask("collect_coins", {{"type", type}, {"request_id", ++requests}}); }

    Value reply, welcome;
    GameServer server{Files::temporaryFolder("grimvale_server"), 17};
    std::shared_ptr<Guest> guest;
    int requests = 0;
};

/// The key on the fourth reel that fills a counter, or 0.
int counterMoon(const Value& result)
{
    for (const Value& key : result["item_list"][4].list())
        if (key.number() == 18 || (key.number() >= 12 && key.number() <= 15))
            return static_cast<int>(key.number());
    return 0;
}

TEST_F(GrimvaleServerTest, countersBelongToTheirBetAndBringTheirGames)
{
    constexpr double kBet = 20'000;
    auto counter = [](const Value& table, const char* bet, int index) {
        return table[bet]["fg_spins"][index].number();
    };
    Value shown = welcome["all_disk_data"];
    EXPECT_EQ(counter(shown, "10000", 1), Grimvale::kFirstMoons[0]);
    EXPECT_EQ(counter(shown, "200000000", 4), Grimvale::kFirstMoons[3]);

    int collected = 0, won = 0;
    for (int i = 0; i < 3000; ++i) {
        Value result = spin(kBet), game = result["free_game"];
        // Key 18 belongs to counter 1, and keys 12 to 15 to counters 1 to 4: moon 14 gives 14 - 11
        // = 3. Without a moon the index is -11 and stays unused.
        int moon = counterMoon(result), index = moon == 18 ? 1 : moon - 11;
        if (moon) {
            ++collected;
            // Must be read before shown takes over the new tables, or the step of one couldn't be
            // seen.
            double before = counter(shown, "20000", index);
            if (result["all_disk_data"]) shown = result["all_disk_data"];
            // The moon that wins the games still counts: a counter at 7 brings 8 free spins.
            // Otherwise the counter itself has to show the 8.
            if (game)
                EXPECT_EQ(game["free_spins"].number(), before + 1) << "spin " << i;
            else
                EXPECT_EQ(counter(shown, "20000", index), before + 1) << "spin " << i;
        }
        if (result["bonus_game"]) collect(1);
        if (!game) continue;
        ++won;
        if (result["all_disk_data"]) shown = result["all_disk_data"];
        if (double type = game["fg_type"].number(); type > 1) {
            // Types 2 to 5 belong to counters 4 to 1, in reverse: type 5 gives 6 - 5 = 1. Winning
            // sets that counter back to its value in kFullMoons.
            int own = 6 - static_cast<int>(type);
            EXPECT_EQ(counter(shown, "20000", own), Grimvale::kFullMoons[static_cast<size_t>(own) - 1]);
        }
        // Games won during the games are added to those left: with 8 left, a spin that brings 3
        // leaves 8 + 3 - 1 = 10.
        for (double left = game["free_spins"].number(); left > 0; --left) {
            Value free = spin(kBet);
            EXPECT_TRUE(free["theme_info"]["wild_reel_list"].isTable());
            left += free["free_game"]["free_spins"].number();
        }
        collect(0);
    }
    // Without these two the checks in the loop could pass simply because no moon or game ever
    // came.
    EXPECT_GT(collected, 100);
    EXPECT_GT(won, 10);
    EXPECT_EQ(counter(shown, "10000", 1), Grimvale::kFirstMoons[0]) << "another bet's";
}

TEST_F(GrimvaleServerTest, testersGetWhatTheyAskFor)
{
    for (int type = 1; type <= 5; ++type) {
        std::string wish = "free" + std::to_string(type);
        EXPECT_EQ(ask("theme_cheat", {{"wish", wish}})["wish"].text(), wish);
        Value game = spin(10'000)["free_game"];
        EXPECT_EQ(game["fg_type"].number(), type);
        for (double left = game["free_spins"].number(); left > 0; --left)
            left += spin(10'000)["free_game"]["free_spins"].number();
        collect(0);
    }
}

TEST_F(GrimvaleServerTest, freeGamesWonDuringAVipBoostGetExtraWildReelsToTheirEnd)
{
    // Shares the player's own table, so a set() here changes what the server reads.
    Value vip = guest->player->of("vip");
    auto waiting = [this] { return ask("enter_lobby")["feature_list"]["normal"]; };
    for (bool isBoosted : {false, true}) {
        // Not every free spin brings an extra reel, so they are summed over four wins: with the
        // boost the sum must be above 0, without it exactly 0.
        int extraReels = 0;
        for (const char* wish : {"free2", "free5", "free3", "free5"}) {
            vip.set("vboost_end", isBoosted ? Clock::wall() + 60 : 0);
            ask("theme_cheat", {{"wish", wish}});
            Value game = spin(10'000)["free_game"];
            EXPECT_EQ(game["gm_flag"].number(), isBoosted);
            EXPECT_EQ(waiting()[1]["tid"].number(), Grimvale::kTheme);
            EXPECT_EQ(waiting()[1]["gm"].number(), isBoosted);
            vip.set("vboost_end", isBoosted ? 0 : Clock::wall() + 60); // too late to change these games
            for (double left = game["free_spins"].number(); left > 0; --left) {
                Value result = spin(10'000), info = result["theme_info"], reel = info["gm_special_wild_reel"];
                left += result["free_game"]["free_spins"].number();
                if (!reel.exists()) continue;
                ++extraReels;
                EXPECT_EQ(info["wild_reel_list"].placeOf(reel), info["wild_reel_list"].length());
                // The reel number counts from 0 and item_list from 1, so reel 3 is looked up in
                // list 4. placeOf gives 0 for a key that isn't there.
                EXPECT_GT(result["item_list"][static_cast<int>(reel.integer()) + 1].placeOf(1), 0u)
                    << "a wild";
            }
            collect(0);
            EXPECT_TRUE(waiting().empty());
        }
        EXPECT_EQ(extraReels > 0, isBoosted);
    }
}

TEST_F(GrimvaleServerTest, theWheelSaysWhatItBrings)
{
    // The wheel without a grand comes last because its free games are left unplayed, and a further
    // spin would belong to them.
    for (bool isGrand : {true, false}) {
        ask("theme_cheat", {{"wish", isGrand ? "grand" : "wheel"}});
        Value result = spin(10'000), game = result["bonus_game"];
        // The default of -1 keeps a missing wheel_index from passing for sector 0, the grand.
        EXPECT_EQ(game["wheel_index"].number(-1) == 0, isGrand);
        EXPECT_EQ(game["jp_win"].length(), isGrand ? 1 : 0);
        EXPECT_EQ(result["free_game"].exists(), !isGrand);
        // Read after the spin, so the bet is already paid and the difference holds nothing but
        // what collect brings.
        double before = guest->player->coins;
        collect(1);
        double paid = isGrand ? Grimvale::kGrandBets * 10'000 + result["base_win"].number() : 0;
        EXPECT_EQ(guest->player->coins - before, paid);
    }
}

} // namespace
