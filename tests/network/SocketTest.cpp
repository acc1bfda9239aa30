#include "engine/Random.h"
#include "src/Common/Pending.h"
#include "tests/network/Session.h"

namespace {

/// Logs in, plays, and comes back after every loss.
class Gambler {
public:
    explicit Gambler(Socket& session) : socket(session)
    {
        socket.registerDelegate("gambler", [this](MessageType type, const Value&) {
            if (type != MessageType::socket_open) return;
            Value fields{{"uuid", "device-1"}, {"credential", credential}};
            socket.send(socket.hasLoginBefore() ? "reconnect" : "login", fields);
        });
        socket.registerCmd("login", [this](const std::string&, const Value& reply) {
            credential = reply["credential"].text(credential);
            coins = reply["coins"].number();
            socket.onLoginSuccess();
        });
        socket.registerCmd("reconnect",
                           [this](const std::string&, const Value&) { socket.reSendUnfinishedMsg(); });
        socket.registerCmd("batch_spin", [this](const std::string&, const Value& reply) {
            Value result = reply["list"][1];
            coins += result["base_win"].number() + result["levelup"][1]["level_up_bonus"].number();
            isSpinning = false;
            ++results;
        });
    }

    void spin()
    {
        isSpinning = true;
        coins -= 10'000;
        socket.send("batch_spin", {{"bet", 10'000}, {"request_id", ++requests}}, true);
    }

    Socket& socket;
    std::string credential;
    double coins = -1;
    int requests = 0, results = 0;
    bool isSpinning = false;
};

class SocketTest : public Session {
protected:
    void login()
    {
        socket().setServer("home", 7443);
        socket().connect();
        ASSERT_TRUE(stepUntil([&] { return gambler.coins >= 0; }));
        sent();
    }

    Gambler gambler{socket()};
};

TEST_F(SocketTest, noSpinIsLostOrChargedTwiceHoweverOftenTheLineDrops)
{
    login();
    EXPECT_EQ(gambler.coins, 10'000'000);
    Random random(3);
    network.setDelay(0.04); // so that a drop can swallow a request as well as its reply
    int drops = 0;
    double nextDrop = Clock::now();
    while (gambler.results < 2000) {
        if (!gambler.isSpinning) gambler.spin();
        if (drops < 200 && Clock::now() > nextDrop && random.chance(0.1)) {
            network.breakLines();
            network.setUp(random.chance(0.7)); // else the next attempt fails too
            nextDrop = Clock::now() + random.between(0, 2);
            ++drops;
        }
        step(kFrame);
        if (random.chance(0.05)) network.setUp(true);
        ASSERT_LT(Clock::now(), 5000) << gambler.results << " results";
    }
    EXPECT_EQ(drops, 200);
    EXPECT_EQ(gambler.requests, 2000);
    EXPECT_EQ(gambler.coins, server.players().byCredential(gambler.credential)->coins);
}

} // namespace
