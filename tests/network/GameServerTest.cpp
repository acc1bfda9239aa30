/*
 * Checks that the game server keeps accounts and their database intact when commands fail, records
 * cannot be read, files are damaged or a second device logs in. Two commands that spoil the player
 * on purpose are registered beside the server's own. Each Client is one device that sends its uuid
 * with every request and keeps the last reply per command. Several tests also open the database
 * file themselves, beside the running server or as a copy, to see or change what is really stored.
 */
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "server/Command.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace {

Value spendAndFail(Call& call)
{
    // Both changes come before the throw, so there is something for the server to undo.
    call.player().coins = 0;
    call.player().of("shop").set("bought", true);
    throw std::runtime_error("the shop burnt down");
}
// Constructing the object registers the command under this name; nothing else refers to the
// variable.
const Command failing("test_spend_and_fail", spendAndFail);

// Wraps the number 1 in so many lists: nested(2) is [[1]].
Value nested(int depth)
{
    return depth == 0 ? Value(1) : Value::list({nested(depth - 1)});
}

Value spoilRecord(Call& call)
{
    // Two kinds of record that cannot be read back: one nested too deeply, and one with NaN, a
    // number that JSON has no form for.
    if (call.fields["deep"])
        call.player().data.set("deep", nested(199));
    else
        call.player().coins = std::nan("");
    return Value::table();
}
const Command spoiling("test_spoil_record", spoilRecord);

class GameServerTest : public testing::Test {
protected:
    /// A client's end: what came last of each command.
    struct Client {
        Client(GameServer& owner, const char* deviceId) : server(owner), device(deviceId)
        {
            // The callback holds the address of this client, so a Client must stay where it was
            // built.
            guest = server.enter(
                [this](std::string_view command, const Value& fields) { replies.set(command, fields); });
        }
        Value ask(const char* command, Value fields = Value::table())
        {
            // The old reply is cleared first. If the server stays silent, exists() is then false,
            // which many of the tests rely on.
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
    // The sink is global, so one set by muteLog has to go before the next test.
    ~GameServerTest() override { logs::setSink(nullptr); }

    static void muteLog()
    {
        logs::setSink([](logs::Level, std::string_view) {});
    }
    void changeDatabase(const char* statement)
    {
        // A connection of its own to the file that the server has open, so the server is not told
        // of the change.
        sqlite3* base = nullptr;
        sqlite3_open((folder + "/players.db").c_str(), &base);
        EXPECT_EQ(sqlite3_exec(base, statement, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(base);
    }

    // The order matters: the server needs the folder, and the clients need the server.
    std::string folder = Files::temporaryFolder("game_server");
    GameServer server{folder, 1};
    Client phone{server, "phone"}, tablet{server, "tablet"};
};

TEST_F(GameServerTest, onlyTheDeviceThatLoggedInLastPlays)
{
    Value credential = phone.ask("login")["credential"];
    EXPECT_FALSE(phone.ask("keepalive")["multi_device_login"].exists());
    // The tablet presents the phone's credential and so gets the same account, which from now on
    // belongs to the tablet.
    EXPECT_EQ(tablet.ask("login", {{"credential", credential}})["user_id"], phone.guest->player->id);
    EXPECT_TRUE(phone.ask("keepalive")["multi_device_login"].exists());
    // Cleared so that the keepalive found below can only be an answer to the refused spin.
    phone.replies = Value::table();
    EXPECT_FALSE(phone.ask("batch_spin", {{"bet", 10'000}}).exists());
    EXPECT_TRUE(phone.replies["keepalive"]["multi_device_login"].exists());
    EXPECT_TRUE(phone.ask("reconnect", {{"credential", credential}})["multi_user"].exists());
    EXPECT_TRUE(tablet.ask("batch_spin", {{"bet", 10'000}}).exists());
}

TEST_F(GameServerTest, stakesThatNobodyCanPayAreRefused)
{
    struct Case {
        Value bet, rate;
        const char* refusal;
    };
    // With 100'000 coins, a bet of 200'000 is too much, and so is 100'000 at a rate of 1.1, which
    // costs 110'000. A bet of 10'000 at a rate of 2 could be paid and is still an error, as is
    // 500'000, which is not reported as a lack of coins.
    const Case cases[] = {{-10'000, 1, "cs_error"},     {0, 1, "cs_error"},
                          {"x", 1, "cs_error"},         {10'000, -1, "cs_error"},
                          {10'000, 0, "cs_error"},      {10'000.5, 1, "cs_error"},
                          {500'000, 1, "cs_error"},     {10'000, 2, "cs_error"},
                          {200'000, 1, "out_of_coins"}, {100'000, 1.1, "out_of_coins"}};
    EXPECT_FALSE(phone.ask("batch_spin", {{"bet", 10'000}}).exists()) << "not logged in";
    phone.ask("login");
    phone.ask("enter_theme", {{"theme_id", 1}});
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
    muteLog();
    EXPECT_FALSE(phone.ask("test_spend_and_fail").exists());
    // The failed command has set this to 0 in memory, so the old amount proves that the player was
    // restored.
    EXPECT_EQ(phone.guest->player->coins, 10'000'000);
    EXPECT_FALSE(phone.guest->player->data["shop"].exists());
}

TEST_F(GameServerTest, spinsCountOnlyInAThemeOfTheServer)
{
    auto isSpinRefused = [&] {
        return phone.ask("batch_spin", {{"bet", 10'000}})["list"][1]["cs_error"].exists();
    };
    phone.ask("login");
    // No value, zero, a number too high and a text: each is refused and leaves the player in no
    // theme, so the spin after it is refused too and costs nothing.
    for (const Value& theme : {Value(), Value(0), Value(401), Value("x")}) {
        EXPECT_TRUE(phone.ask("enter_theme", {{"theme_id", theme}})["error"].exists()) << theme.toText();
        EXPECT_TRUE(isSpinRefused()) << theme.toText();
    }
    EXPECT_EQ(phone.guest->player->coins, 10'000'000);
    phone.ask("enter_theme", {{"theme_id", 2}});
    EXPECT_FALSE(isSpinRefused());
    phone.ask("out_of_theme");
    EXPECT_TRUE(isSpinRefused());
}

TEST_F(GameServerTest, aRecordThatCouldNotBeReadBackIsNeverSaved)
{
    phone.ask("login");
    // Nearly as deep as the record below, but it only passes through.
    EXPECT_TRUE(phone.ask("collect_coins", {{"junk", nested(197)}}).exists()) << "a request is not stored";
    muteLog();
    for (bool isDeep : {true, false}) {
        EXPECT_FALSE(phone.ask("test_spoil_record", {{"deep", isDeep}}).exists());
        // Opens the file anew, so that the stored record is read and not the server's copy in
        // memory.
        EXPECT_EQ(Players(folder + "/players.db").get(phone.guest->player->id)->coins, 10'000'000);
    }
    EXPECT_EQ(phone.ask("login")["coins"].number(), 10'000'000);
}

TEST_F(GameServerTest, anUnreadableRecordIsLeftForRepair)
{
    Value id = phone.ask("login")["user_id"];
    muteLog();
    // The letter in front makes each record stored so far unreadable, while the server still holds
    // the phone's player.
    changeDatabase("update players set data = 'x' || data");
    // After this failure the server no longer goes by the player it had in memory, and keepalive
    // finds no account.
    phone.ask("test_spend_and_fail");
    EXPECT_FALSE(phone.ask("keepalive").exists());
    EXPECT_NE(phone.ask("login")["advice"].text().find(folder + "/players.db"), std::string::npos);
    EXPECT_FALSE(phone.guest->player);

    tablet.ask("login");
    EXPECT_TRUE(tablet.ask("check_apple_login", {{"platform_data", "a1"}}).exists()) << "others play on";

    // SQL counts characters from 1, so this removes just the added letter. The tablet's record was
    // created after the damage and never had one, hence the condition.
    changeDatabase("update players set data = substr(data, 2) where device = 'phone'");
    Value login = phone.ask("login");
    // The same account as before, so the failed logins have not put a new one in its place.
    EXPECT_EQ(login["user_id"], id);
    EXPECT_EQ(login["coins"].number(), 10'000'000);
}

TEST_F(GameServerTest, aDamagedFileIsNamedAndStaysAsItIs)
{
    // Thirty accounts make the file larger than its first 4096 bytes, which the second case below
    // needs.
    for (int i = 0; i < 30; ++i) Client{server, ("phone" + std::to_string(i)).c_str()}.ask("login");
    // Moves the write-ahead log into the main file, so that players.db alone holds the accounts
    // when it is read as bytes.
    changeDatabase("pragma wal_checkpoint(truncate)");
    const std::string whole = Files::readPath(folder + "/players.db").value();
    const std::string path = Files::temporaryFolder("damaged") + "/players.db";
    struct Case {
        const char* what;
        std::string content;
    };
    const Case cases[] = {
        {"header", "x" + whole.substr(1)},
        {"behind the first page", whole.substr(0, 4096) + std::string(whole.size() - 4096, 'x')},
        {"half", whole.substr(0, whole.size() / 2)},
        {"empty", ""}};
    for (const auto& [what, content] : cases) {
        Files::writePath(path, content);
        std::string fault;
        try {
            // Opening has to throw, with the path in the message, and must not write: the bytes
            // are compared afterwards.
            Players players(path);
        } catch (const std::exception& error) {
            fault = error.what();
        }
        EXPECT_NE(fault.find(path), fault.npos) << what << ": " << fault;
        EXPECT_EQ(Files::readPath(path), content) << what;
    }
    // The same path opens once the content is whole, so the refusals were due to the content.
    Files::writePath(path, whole);
    EXPECT_EQ(Players(path).ofDevice("phone7").size(), 1u);
}

TEST_F(GameServerTest, whatAMovedFileLeavesBehindDamagesNoNewOne)
{
    Client{server, "phone"}.ask("login");
    // Empties the log, so that the logins after it fill it afresh and the copy has something to
    // bring along.
    changeDatabase("pragma wal_checkpoint(truncate)");
    for (int i = 0; i < 30; ++i) Client{server, ("phone" + std::to_string(i)).c_str()}.ask("login");
    const std::string path = Files::temporaryFolder("moved") + "/players.db";
    // Puts the log of one database beside a file that does not exist yet. The new file must not
    // take in its pages.
    Files::writePath(path + "-wal", Files::readPath(folder + "/players.db-wal").value());
    int64_t id = Players(path).create("tablet")->id;
    // Opened again each time, so the account has to be in the file, and none from the foreign log
    // may be.
    EXPECT_EQ(Players(path).get(id)->device, "tablet");
    EXPECT_TRUE(Players(path).ofDevice("phone7").empty());
}

TEST_F(GameServerTest, noAccountIsOpenToStrangers)
{
    Client nameless{server, ""};
    EXPECT_TRUE(nameless.ask("login")["error"].exists());
    EXPECT_FALSE(nameless.guest->player);
    // 0600 lets the owner alone read and write, and the log needs it as much as the main file,
    // since it holds records too.
    for (const char* file : {"/players.db", "/players.db-wal"})
        EXPECT_EQ(std::filesystem::status(folder + file).permissions(), std::filesystem::perms(0600)) << file;
    // The folder is opened up on purpose; merely opening the database has to bring it back to
    // 0700.
    std::filesystem::permissions(folder, std::filesystem::perms(0755));
    Players(folder + "/players.db");
    EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms(0700));
}

} // namespace
