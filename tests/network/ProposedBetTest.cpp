#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "server/Command.h"
#include "server/Levels.h"

#include <gtest/gtest.h>

namespace {

/// A player of level 60, whose usual bet is 800,000. He asks the server directly.
struct Bettor {
    Bettor()
    {
        Clock::useVirtual(1767225600);
        guest = server.enter([this](std::string_view, const Value& fields) { latest = fields.deepCopy(); });
        start();
        Levels::startAt(player(), 60);
    }
    void start() { ask("login", {{"uuid", "phone"}}); }
    Player& player() const { return *guest->player; }
    Value ask(const char* command, const Value& fields)
    {
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        return latest;
    }
    double proposed(double coins, bool isLounge = false)
    {
        player().coins = coins;
        return ask("enter_theme", {{"theme_id", 1}, {"high", isLounge ? 1 : 0}})["default_bet"].number();
    }
    void spin(double bet, double coins = 1e9)
    {
        const Value none(std::string_view("\0", 1)),
            plain = {{"free_game", none}, {"bonus_game", none}, {"base_win", 0}};
        server.lay("batch_spin", {{"list", Value::list({plain})}});
        player().coins = coins;
        Value result = ask("batch_spin", {{"bet", bet}})["list"][1];
        ASSERT_FALSE(result["cs_error"].exists());
        player().level = 60;
    }

    Value latest;
    GameServer server{Files::temporaryFolder("bets"), 3};
    std::shared_ptr<Guest> guest;
};

TEST(ProposedBet, isTheUsualOneWhileThePurseCanPayAHundredOfThem)
{
    Bettor bettor;
    for (const auto& [coins, bet] : {std::pair{1e9, 8e5}, {8e7, 8e5}, {7.9e7, 6e5}, {1e7, 1e5}, {0.0, 1e4}})
        EXPECT_EQ(bettor.proposed(coins), bet) << coins;
}

/// From level 30 on, most themes hide the smallest bet from who can pay the next.
TEST(ProposedBet, isOneThatTheThemeOffers)
{
    Bettor bettor;
    EXPECT_EQ(bettor.proposed(1.9e6), 2e4);
    EXPECT_EQ(bettor.proposed(1.9e4), 1e4);
    EXPECT_EQ(bettor.ask("enter_theme", {{"theme_id", 12002}})["default_bet"].number(), 1e4);
    bettor.player().coins = 1.9e6;
    EXPECT_EQ(bettor.ask("enter_theme", {{"theme_id", 12002}})["default_bet"].number(), 1e4);
}

TEST(ProposedBet, isTheOneThatThePlayerHasSetAndNotWhatHeMerelyAccepts)
{
    Bettor bettor;
    bettor.spin(bettor.proposed(1e7));
    EXPECT_EQ(bettor.proposed(1e9), 8e5);
    bettor.spin(8e5);
    bettor.spin(5e5);
    bettor.start();
    EXPECT_EQ(bettor.proposed(1e9), 5e5);
    EXPECT_EQ(bettor.proposed(2e7), 2e5);
    bettor.spin(2e5);
    bettor.player().level = 100; // where the usual bet is 2,000,000
    EXPECT_EQ(bettor.proposed(1e9), 5e5);
}

/// Who goes back to the usual bet, or has wanted more, gets no less than that when it has grown.
TEST(ProposedBet, growsWithTheLevelUnlessThePlayerWantsLess)
{
    for (const auto& [bets, later] : {std::pair{std::vector{1e6}, 2e6}, {{1e6, 8e5}, 2e6}, {{5e5}, 5e5}}) {
        Bettor bettor;
        bettor.proposed(1e9);
        for (double bet : bets) bettor.spin(bet);
        EXPECT_EQ(bettor.proposed(1e9), bets.back());
        bettor.player().level = 100;
        EXPECT_EQ(bettor.proposed(1e9), later) << bets.back();
    }
}

/// Accounts of earlier versions have a share of the usual bet.
TEST(ProposedBet, staysWhatAStoredShareHasMeant)
{
    Bettor bettor;
    bettor.player().of("slots").set("share", 0.5);
    EXPECT_EQ(bettor.proposed(1e9), 4e5);
    bettor.player().level = 100;
    EXPECT_EQ(bettor.proposed(1e9), 4e5);
}

/// Who can't pay his bet any more goes on with a smaller one, also when he has bought coins meanwhile.
TEST(ProposedBet, returnsWithTheCoinsThatHadRunOut)
{
    for (double coins : {2.4e6, 1e9}) {
        Bettor bettor;
        bettor.spin(bettor.proposed(1e9));
        bettor.spin(8e5, 9e5);
        bettor.spin(2e4, coins);
        EXPECT_EQ(bettor.proposed(1e9), 8e5);
        bettor.spin(5e5);
        EXPECT_EQ(bettor.proposed(1e9), 5e5);
    }
}

/// The lounge's bets are ten times as high, so that choice says nothing about the others.
TEST(ProposedBet, inTheLoungeIsAChoiceOfItsOwn)
{
    Bettor bettor;
    EXPECT_EQ(bettor.proposed(1e9, true), 5e5);
    bettor.spin(5e6);
    EXPECT_EQ(bettor.proposed(1e9, true), 5e6);
    EXPECT_EQ(bettor.proposed(1e9), 8e5);
}

/// The client goes on with the bet of the free games that it finds in the theme.
TEST(ProposedBet, ofFreeGamesThatWaitedIsNoChoice)
{
    Bettor bettor;
    bettor.player().of("slot_features").set("1", {{"free_game", {{"bet", 2e5}, {"free_spins", 0}}}});
    EXPECT_EQ(bettor.proposed(1e9), 8e5);
    bettor.ask("collect_coins", {{"type", 0}});
    bettor.spin(2e5);
    EXPECT_EQ(bettor.proposed(1e9), 8e5);
}

} // namespace
