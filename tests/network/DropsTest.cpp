/*
 * Spins two thousand times over a line that keeps breaking, and compares the client's coins with
 * the server's at the end. The fixture stands in for a theme: it takes the stake, sends the
 * request and credits the result. Since both sides keep their own account, a spin that was lost or
 * charged twice would show as a difference.
 */
#include "engine/core/Random.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Network/SystemController.h"
#include "tests/network/Session.h"

namespace {

/// The client, with a theme that only spins.
class DropsTest : public Session {
protected:
    static constexpr double kBet = 10'000;

    DropsTest()
    {
        Files::setSearchPaths({"res"});
        // Called to create the singleton before the line connects; the result is not needed.
        LoginControl::getInstance();
        socket().setServer("home");
        socket().connect();
        socket().registerCmd("batch_spin", [this](const std::string&, const Value& reply) {
            // The client credits the win and then the bonuses of the levels gained, as the server
            // has done on its side. isSpinning falls last, when the balance is complete.
            Value result = reply["list"][1];
            SystemController::getInstance().oncmd("batch_spin", result);
            user().addCoins(result["base_win"].number());
            while (auto bonus = user().getLevelUpBonus()) user().addCoins(bonus->coins);
            isSpinning = false;
            ++results;
        });
    }
    ~DropsTest() override { Files::setSearchPaths({}); }

    static User& user() { return User::getInstance(); }
    void spin()
    {
        isSpinning = true;
        // The stake leaves the client's balance before the request goes out, and each spin gets
        // its own request_id.
        ASSERT_TRUE(user().addCoins(-kBet));
        socket().send("batch_spin", {{"bet", kBet}, {"request_id", ++requests}}, true);
    }

    bool isSpinning = false;
    int requests = 0, results = 0;
};

TEST_F(DropsTest, noSpinIsLostOrChargedTwiceHoweverOftenTheLineDrops)
{
    ASSERT_TRUE(stepUntil([] { return user().hasUserID(); }));
    EXPECT_EQ(user().getCoins(), 10'000'000);
    server.players()
        .get(user().getUserID())
        ->of("ladder")
        .set("is_off", true); // no feature is here to credit it
    // Spins count only inside a theme, so the server needs this first, with a second for it to
    // arrive.
    socket().send("enter_theme", {{"theme_id", 2}});
    step(1);
    // The fixed seed gives the same sequence of draws in each run.
    Random random(3);
    network.setDelay(0.04); // so that a drop can swallow a request as well as its reply
    int drops = 0;
    double nextDrop = Clock::now();
    while (results < 2000) {
        if (!isSpinning) spin();
        if (drops < 200 && Clock::now() > nextDrop && random.chance(0.1)) {
            network.breakLines();
            network.setUp(random.chance(0.7)); // else the next attempt fails too
            nextDrop = Clock::now() + random.between(0, 2);
            ++drops;
        }
        step(kFrame);
        // A line that is down comes back after some twenty frames on average.
        if (random.chance(0.05)) network.setUp(true);
        // Ends the test if a reply never comes, since the loop would then wait for it forever.
        ASSERT_LT(Clock::now(), 5000) << results << " results";
    }
    EXPECT_EQ(drops, 200);
    EXPECT_EQ(requests, 2000);
    EXPECT_EQ(user().getCoins(), server.players().get(user().getUserID())->coins);
    // Shows that levels were gained, so the bonuses were part of the comparison.
    EXPECT_GT(user().getLevel(), 1);
}

} // namespace
