#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "server/Command.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {

Value spendAndFail(Call& call)
{
    call.player().coins = 0;
    call.player().of("shop").set("bought", true);
    throw std::runtime_error("the shop burnt down");
}
const Command failing("test_spend_and_fail", spendAndFail);

class GameServerTest : public testing::Test {
protected:
    /// A client's end: what came last of each command.
    struct Client {
        Client(GameServer& owner, const char* deviceId) : server(owner), device(deviceId)
        {
            guest = server.enter(
                [this](std::string_view command, const Value& fields) { replies.set(command, fields); });
        }
        Value ask(const char* command, Value fields = Value::table())
        {
            replies.set(command, {});
            fields.set("uuid", device);
            server.receive(*guest, Value::list({command, fields}));
            return replies[command];
        }

        GameServer& server;
        std::string device;
        Value replies = Value::table();
        std::shared_ptr<Guest> guest;
    };

    GameServerTest() { Clock::useVirtual(1767225600); }

    GameServer server{Files::temporaryFolder("game_server"), 1};
    Client phone{server, "phone"}, tablet{server, "tablet"};
};

TEST_F(GameServerTest, onlyTheDeviceThatLoggedInLastPlays)
{
    Value credential = phone.ask("login")["credential"];
    EXPECT_FALSE(phone.ask("keepalive")["multi_device_login"].exists());
    EXPECT_EQ(tablet.ask("login", {{"credential", credential}})["user_id"], phone.guest->player->id);
    EXPECT_TRUE(phone.ask("keepalive")["multi_device_login"].exists());
    EXPECT_FALSE(phone.ask("batch_spin", {{"bet", 10'000}}).exists());
    EXPECT_TRUE(phone.ask("reconnect", {{"credential", credential}})["multi_user"].exists());
    EXPECT_TRUE(tablet.ask("batch_spin", {{"bet", 10'000}}).exists());
}

TEST_F(GameServerTest, stakesThatNobodyCanPayAreRefused)
{
    struct Case {
        Value bet, rate;
        const char* refusal;
    };
    const Case cases[] = {{-10'000, 1, "cs_error"},     {0, 1, "cs_error"},
                          {"x", 1, "cs_error"},         {10'000, -1, "cs_error"},
                          {10'000, 0, "cs_error"},      {10'000.5, 1, "cs_error"},
                          {500'000, 1, "cs_error"},     {10'000, 2, "cs_error"},
                          {200'000, 1, "out_of_coins"}, {100'000, 1.1, "out_of_coins"}};
    EXPECT_FALSE(phone.ask("batch_spin", {{"bet", 10'000}}).exists()) << "not logged in";
    phone.ask("login");
    phone.guest->player->coins = 100'000;
    for (const auto& [bet, rate, refusal] : cases) {
        Value reply = phone.ask("batch_spin", {{"bet", bet}, {"extra_rate", rate}});
        EXPECT_TRUE(reply["list"][1][refusal].exists()) << bet.toText() << " x " << rate.toText();
    }
    EXPECT_EQ(phone.guest->player->coins, 100'000);
}

TEST_F(GameServerTest, aCommandThatFailsChangesNothing)
{
    phone.ask("login");
    logs::setSink([](logs::Level, std::string_view) {});
    EXPECT_FALSE(phone.ask("test_spend_and_fail").exists());
    logs::setSink(nullptr);
    EXPECT_EQ(phone.guest->player->coins, 10'000'000);
    EXPECT_FALSE(phone.guest->player->data["shop"].exists());
}

} // namespace
