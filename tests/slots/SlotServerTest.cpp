/*
 * Plays against the game server without a client and keeps a second account of the coins, worked
 * out from the replies alone. One test spins thousands of times, collects what each feature has
 * won and compares both accounts after every round, then looks at the share of the stakes that
 * came back. The other lays down fixed results and follows a feature through leaving its theme,
 * coming back and being collected.
 */
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "server/GameServer.h"

#include <gtest/gtest.h>

namespace {

/// Plays on the server as a client does that keeps its own account.
struct SlotServerTest : testing::Test {
    SlotServerTest()
    {
        Clock::useVirtual(1767225600);
        server.onNewPlayer = [](Player& player) { player.of("ladder").set("is_off", true); };
        guest = server.enter([this](std::string_view, const Value& fields) { reply = fields; });
        ask("login", {{"uuid", "phone"}});
    }
    Value ask(const char* command, const Value& fields = Value::table())
    {
        // Emptied first, so a command without an answer doesn't return the one before. The answer
        // has to arrive during receive, as it is copied right after it.
        reply = {};
        server.receive(*guest, Value::list({command, fields}));
        return reply.deepCopy();
    }
    Value spin(double bet = 10'000)
    {
        // Lists count from one, so this is the first result. The request number rises with each
        // spin or collection.
        return ask("batch_spin", {{"bet", bet}, {"request_id", ++requests}})["list"][1];
    }
    double coins() const { return guest->player->coins; }

    /// Takes the result into the client's account. What belongs to a feature waits until it is collected.
    void take(const Value& result, double stake)
    {
        account -= stake;
        pot += result["base_win"].number();
        account += result["levelup"][1]["level_up_bonus"].number();
        if (Value game = result["free_game"]) freeSpins += game["free_spins"].number();
        if (Value game = result["bonus_game"]) {
            hasBonus = true;
            pot += game["broadcast_jp"][1]["jp_win"].number();
        }
    }
    void finish()
    {
        // Bonus games are collected first, free games only when their last spin is over. Without
        // either, the pot goes to the account with no command sent.
        if (std::exchange(hasBonus, false)) ask("collect_coins", {{"type", 1}, {"request_id", ++requests}});
        if (freeSpins == 0 && std::exchange(wasFree, false))
            ask("collect_coins", {{"type", 0}, {"request_id", ++requests}});
        if (freeSpins == 0) account += std::exchange(pot, 0);
    }

    Value reply;
    GameServer server{Files::temporaryFolder("slot_server"), 11};
    std::shared_ptr<Guest> guest;
    int requests = 0;
    double account = 0, pot = 0, freeSpins = 0;
    bool hasBonus = false, wasFree = false;
};

TEST_F(SlotServerTest, paysEachCoinOnceAndGivesBackWhatItShould)
{
    constexpr double kBet = 10'000;
    constexpr int kSpins = 6000;
    ask("enter_theme", {{"theme_id", 1}});
    // Both accounts start equal, and so high that the stakes of 60,000,000 can't use them up.
    guest->player->coins = account = 1e12;
    int freeGames = 0, bonusGames = 0;
    double bonuses = 0;
    for (int i = 0; i < kSpins; ++i) {
        Value result = spin();
        take(result, kBet);
        bonuses += result["levelup"][1]["level_up_bonus"].number();
        // Noted before the loop below counts the free spins down to 0, as finish needs to know
        // that there were some.
        wasFree = freeSpins > 0;
        freeGames += wasFree;
        bonusGames += hasBonus;
        while (freeSpins > 0) {
            --freeSpins;
            // A free spin costs nothing, but it may bring more free spins, which make the loop
            // longer.
            take(spin(), 0);
        }
        finish();
        ASSERT_DOUBLE_EQ(account, coins()) << "after spin " << i;
    }
    // Level bonuses are no return on the stakes and are taken out. A loss of 6,000,000 on stakes
    // of 60,000,000 gives 0.9.
    double returned = (account - 1e12 - bonuses) / (kBet * kSpins) + 1;
    EXPECT_GT(returned, 0.8);
    EXPECT_LT(returned, 1.1);
    EXPECT_GT(freeGames, 30);
    EXPECT_GT(bonusGames, 30);
}

TEST_F(SlotServerTest, featuresWaitInTheirTheme)
{
    server.lay("batch_spin", {{"list", Value::list({{{"base_win", 500},
                                                     {"free_game", {{"free_spins", 2}}},
                                                     {"bonus_game", {{"bonus_id", 7}}}}})}});
    ask("enter_theme", {{"theme_id", 1}});
    // The stake is gone at once, but the 500 must not show in the coins until the feature is
    // collected.
    double before = coins() - 10'000;
    spin();
    EXPECT_EQ(coins(), before);
    // The length is given because a plain "\0" would be taken for an empty string.
    server.lay("batch_spin",
               {{"list", Value::list({{{"base_win", 30}, {"free_game", std::string_view("\0", 1)}}})}});
    spin();

    EXPECT_FALSE(ask("enter_theme", {{"theme_id", 2}})["free_game"].exists());
    Value game = ask("enter_theme", {{"theme_id", 1}});
    EXPECT_EQ(game["bonus_game"]["bonus_id"].number(), 7);
    // One of the two free spins is used, and the total joins both wins: 500 + 30.
    EXPECT_EQ(game["free_game"]["free_spins"].number(), 1);
    EXPECT_EQ(game["free_game"]["free_spin_total"].number(), 2);
    EXPECT_EQ(game["free_game"]["total_win"].number(), 530);
    EXPECT_EQ(game["free_game"]["bet"].number(), 10'000);

    ask("collect_coins", {{"type", 0}});
    EXPECT_EQ(coins(), before) << "a free spin is left";
    server.lay("batch_spin",
               {{"list", Value::list({{{"base_win", 0}, {"free_game", std::string_view("\0", 1)}}})}});
    spin();
    // With the last free spin played, the server refuses another spin until the win has been
    // collected.
    EXPECT_TRUE(spin()["cs_error"].exists()) << "nothing was collected yet";
    ask("collect_coins", {{"type", 0}, {"request_id", 2}});
    EXPECT_EQ(coins(), before + 530);
}

} // namespace
