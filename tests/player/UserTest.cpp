/*
 * Feeds server replies to the User singleton and checks the balances, levels, events and stored
 * values that follow. reply() parses the fields and passes them to SystemController as if the
 * server had sent them; the results are read from User, DataCenter, Store or the simulated
 * services. The fixture gives a test its own folder, a virtual clock and a new model, and ends the
 * singletons afterwards. heard() and tracked() empty what they return, so a later check sees only
 * what came since.
 */
#include "src/Model/User.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/SystemController.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/Services.h"

#include <gtest/gtest.h>

namespace {

class UserTest : public testing::Test {
protected:
    // Folder, search path and clock are set before User::getInstance(), so that a model created
    // there already works with them.
    UserTest()
    {
        Files::setHome(Files::temporaryFolder("user"));
        Files::setSearchPaths({"res"});
        Clock::useVirtual(1800000000);
        User::getInstance();
    }
    // The stage is cleared while the singletons still exist, and the home folder is reset only
    // after they have ended. The device goes back to android because a test may have switched it.
    ~UserTest() override
    {
        Stage::shared().clear();
        Singles::endAll();
        Device::shared().use("android");
        Files::setHome("");
        Files::setSearchPaths({});
    }

    static User& user() { return User::getInstance(); }
    static void reply(const char* command, const char* fields)
    {
        auto parsed = json::parse(fields);
        // A parse error ends only this helper, not the calling test, and the command is then not
        // delivered.
        ASSERT_EQ(parsed.error, "");
        SystemController::getInstance().oncmd(command, parsed.value);
    }
    /// What listeners of these events were told, in order.
    void listen(std::initializer_list<const char*> events)
    {
        for (const char* event : events)
            EventCenter::registerEvent(event, "test", [this, event](const Value& data) {
                // Name and data are joined without a gap, so an event without data reads
                // "USER.REFRESH_COINSnull ".
                heard_ += event + json::write(data) + " ";
            });
    }
    std::string heard() { return std::exchange(heard_, ""); }
    // Lists attribution calls before analytics calls, each closed by a space, then forgets them. A
    // call without a name leaves just its operation, as in "track ".
    static std::string tracked()
    {
        std::string all;
        for (Sdk::Kind kind : {Sdk::Kind::Attribution, Sdk::Kind::Analytics})
            for (const auto& call : SdkSimulator::of(kind).calls())
                all += call.operation + call.arguments["name"].text() + " ";
        SdkSimulator::of(Sdk::Kind::Attribution).forgetCalls();
        SdkSimulator::of(Sdk::Kind::Analytics).forgetCalls();
        return all;
    }

private:
    std::string heard_;
};

TEST_F(UserTest, aLoginFillsTheModelWithoutLevelEvents)
{
    // The listeners are in place before the login, so the empty heard() shows that filling in
    // level and coins told nobody.
    listen({EVENTNAMES::USER::LEVEL, EVENTNAMES::USER::REFRESH_COINS});
    // max_exp arrives as text and is still read as 250. The registration lies 1900000000 -
    // 1899913601 = 86399 seconds back, one short of a full day: within 24 hours, yet already
    // counted as one day.
    reply("login",
          R"({"user_id":345,"nick_name":"Mia","level":7,"experience":100,"max_exp":"250","coins":1000,
                       "chips":20,"server_time":1900000000,"next_today_begin":1900050000,
                       "register_time":1899913601,"flogin":1899913601,"ip":""})");
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(user().getUserID(), 345);
    EXPECT_EQ(user().getUserName(), "Mia");
    EXPECT_EQ(user().getLevel(), 7);
    EXPECT_EQ(user().getMaxExp(), 250);
    EXPECT_EQ(user().getCoins(), 1000);
    EXPECT_EQ(user().getChips(), 20);
    EXPECT_EQ(user().getIp(), "255.255.255.001");
    EXPECT_EQ(user().getNextDayTs(), 1900050000);
    EXPECT_EQ(user().getRegisterDays(), 1);
    EXPECT_TRUE(user().isWithin24Hours());
    EXPECT_EQ(DataCenter::get("user.level").number(), 7);
    EXPECT_EQ(Store::shared().text("user_id"), "345");
}

TEST_F(UserTest, aReplyWithoutFieldsLeavesAPlayerWhoCanPlay)
{
    reply("login", "{}");
    EXPECT_EQ(user().getUserID(), 10000);
    EXPECT_EQ(user().getLevel(), 1);
    EXPECT_EQ(user().getCoins(), 0);
    // A missing address gives 002 at the end, an empty one 001 as in the test above.
    EXPECT_EQ(user().getIp(), "255.255.255.002");
    EXPECT_EQ(user().getRegisterDays(), 365);
    EXPECT_EQ(user().purchases.saleRatio[7].number(), 20);
    // Once values are known, a reply without them keeps them instead of going back to the
    // defaults.
    reply("login", R"({"level":9,"coins":500})");
    reply("login", "{}");
    EXPECT_EQ(user().getLevel(), 9);
    EXPECT_EQ(user().getCoins(), 500);
}

TEST_F(UserTest, balancesNeverFallBelowZero)
{
    reply("login", R"({"coins":100,"chips":5,"level":3})");
    listen({EVENTNAMES::USER::REFRESH_COINS});
    // Taking 101 from 100 is refused as a whole: the balance stays and no event is sent.
    EXPECT_FALSE(user().addCoins(-101));
    EXPECT_EQ(heard(), "");
    EXPECT_TRUE(user().addCoins(-100));
    // Adding 0 succeeds and sends the event too, which makes two in all.
    EXPECT_TRUE(user().addCoins(0));
    EXPECT_EQ(heard(), "USER.REFRESH_COINSnull USER.REFRESH_COINSnull ");
    EXPECT_FALSE(user().addChips(-6));
    EXPECT_EQ(user().getChips(), 5);
}

TEST_F(UserTest, theGuidesRewardIsHeldBackUntilItIsPaid)
{
    reply("login", R"({"user_id":345,"level":1,"coins":1,"chips":1000})");
    EXPECT_EQ(user().getChips(), 1000) << "there is no guide that would pay it";
    // From here a guide exists and is unfinished, so the same login that gave 1000 chips before
    // now leaves 0.
    Services::provideValue("guideCtl.isFinished", user(), [](const Value&) { return Value(false); });
    reply("login", R"({"user_id":345,"level":1,"coins":1,"chips":1000})");
    EXPECT_EQ(user().getChips(), 0);
    user().setCoins(5000000);
    EXPECT_EQ(user().getCoins(), 0);
    // The key ends in the user id; once it is set, the same amount of coins is accepted.
    Store::shared().set("get_coin_guide_345", 1);
    user().setCoins(5000000);
    EXPECT_EQ(user().getCoins(), 5000000);
}

TEST_F(UserTest, aSpinMovesLevelAndExperienceAndQueuesTheReward)
{
    reply("login", R"({"user_id":345,"level":1,"experience":0,"server_time":1900000000})");
    listen({EVENTNAMES::USERGUIDE::STOP_AUTO_SPIN, EVENTNAMES::USER::LEVEL, EVENTNAMES::USER::REFRESH_EXP});
    // Checks that the model already holds the new level when its listeners are called.
    user().listenLevelChange("test", [](int level) { EXPECT_EQ(level, user().getLevel()); });

    // The reward is queued for getLevelUpBonus(), and the last of the bet_per_line values, 20,
    // becomes its max_bet.
    reply("batch_spin", R"({"list":[{"experience":50,"max_exp":900,
        "levelup":[{"level":2,"level_up_bonus":700,"bet_per_line":[10,20]}]}]})");
    EXPECT_EQ(
        heard(),
        R"(USERGUIDE.STOP_AUTO_SPINnull USER.LEVEL{"level":2} USER.REFRESH_EXP{"exp":50,"level_up":true} )");
    EXPECT_TRUE(DataCenter::get("config.unlock_max_bet_flag").boolean());
    EXPECT_TRUE(user().getChangeLevel());
    EXPECT_EQ(user().getUserLevelTime(2), 1900000000);

    Ports::HeaderFooter::isInFG.provide(user(), [] { return true; });
    // The experience is still 50 and no level is reached, so nothing is announced.
    reply("batch_spin", R"({"list":[{"experience":50}]})");
    EXPECT_EQ(heard(), "");
    EXPECT_TRUE(user().getChangeLevel()) << "free games keep the mark";

    Ports::HeaderFooter::isInFG.provide(user(), [] { return false; });
    // Level 2 has been reached before, so the change mark and the bet flag go back to false, but
    // the bonus of 800 is still queued, without a max_bet.
    reply("batch_spin",
          R"({"list":[{"levelup":[{"level":2,"level_up_bonus":800,"bet_per_line":[10,20]}]}]})");
    EXPECT_FALSE(user().getChangeLevel());
    EXPECT_FALSE(DataCenter::get("config.unlock_max_bet_flag").boolean());

    // Declarators are initialised from left to right, so `first` takes the older reward; the third
    // call below finds the queue empty.
    auto first = user().getLevelUpBonus(), second = user().getLevelUpBonus();
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->coins, 700);
    EXPECT_EQ(first->max_bet, 20);
    EXPECT_EQ(second->coins, 800);
    EXPECT_EQ(second->max_bet, std::nullopt);
    EXPECT_FALSE(user().getLevelUpBonus());
}

TEST_F(UserTest, milestonesAreReportedWhereTheStoreBuildHasThem)
{
    // The text expected from tracked() after rising from level 1 to `level` on that build. Level
    // 18 gives only "track " on android but a second call on ios, and level 50 gives nothing on
    // windows_store.
    struct Case {
        const char* device;
        int level;
        const char* tracked;
    };
    const Case cases[] = {
        {"android", 10, "track logEventGP_Level10 "},
        {"android", 12, ""},
        {"android", 50, "track "},
        {"android", 18, "track "},
        {"ios", 18, "track trackCustomEventAchieveLevel "},
        {"ios", 5, ""},
        {"ios", 20, "track logEventGP_Level20 "},
        {"windows_store", 50, ""},
        {"windows_store", 18, "track "},
        {"windows_store", 30, "track logEventGP_Level30 "},
        {"samsung_cloud", 10, "track logEventGP_Level10 "},
        {"samsung", 20, ""},
        {"amazon", 5, "track logEventGP_Level5 "},
    };
    user().setLevel(1);
    for (const Case& c : cases) {
        Device::shared().use(c.device);
        // Drops calls left from the last pass, so that only those for c.level are compared.
        tracked();
        user().setLevel(c.level);
        EXPECT_EQ(tracked(), c.tracked) << c.device << " " << c.level;
        // Back to level 1, so that the next case is a rise again, even where its level is lower
        // than this one.
        user().setLevel(1);
    }
}

TEST_F(UserTest, aKickLastsUntilTheNextLogin)
{
    reply("login", R"({"user_id":345,"next_today_begin":1900050000})");
    // The reply names a later day but has no day_flag, so the kick is taken over and the day is
    // not.
    reply("keepalive",
          R"({"multi_device_login":1,"kick_reason":"GUEST_MIGRATION","next_today_begin":1900136400})");
    EXPECT_TRUE(user().isGuestMigrationKick());
    EXPECT_EQ(user().getNextDayTs(), 1900050000) << "a new day needs its flag";
    reply("keepalive", R"({"day_flag":1,"next_today_begin":1900136400})");
    EXPECT_EQ(user().getNextDayTs(), 1900136400);
    user().reset();
    EXPECT_FALSE(user().isKickOff());
}

TEST_F(UserTest, purchaseFiguresFollowTheReply)
{
    struct Case {
        const char* login;
        double max_purchase, saleExpireTime, total;
    };
    for (const Case& c :
         {Case{R"({"max_purchase":150,"last_purchase":120,"sale_expire_time":2592001})", 120, 0, 0},
          Case{R"({"max_purchase":50,"last_purchase":70,"sale_expire_time":2592000})", 70, 2592000, 0},
          Case{R"({"store_info":{"purchase_count":3}})", 0, 0, 3}}) {
        reply("login", c.login);
        EXPECT_EQ(user().purchases.max_purchase, c.max_purchase) << c.login;
        EXPECT_EQ(user().purchases.saleExpireTime, c.saleExpireTime) << c.login;
        EXPECT_EQ(user().purchases.total_purchase, c.total) << c.login;
    }
}

// Stands in for the lobby's header and remembers the last coin figure it was told to show; -1
// means that none has come yet.
class TestHeader : public PlayerHeader {
public:
    void setCoins(double coins) override { shown = coins; }
    void addCoins(double before, double amount) override { shown = before + amount; }
    void addChips(double, double) override {}
    double shown = -1;
};

TEST_F(UserTest, theHeaderCountsAlongAsLongAsItIsThere)
{
    reply("login", R"({"user_id":345,"level":3,"coins":100})");
    auto header = std::make_shared<TestHeader>();
    user().setHeader(header);
    EXPECT_EQ(header->shown, 100);
    user().addCoins(5);
    // Two additions of 5 leave the header at 105, not 110: the one that passes true is not counted
    // there.
    user().addCoins(5, true);
    EXPECT_EQ(header->shown, 105);
    // The test gives up its header, and adding coins must still succeed.
    header.reset();
    EXPECT_TRUE(user().addCoins(5));
}

TEST_F(UserTest, aPurchaseBeforeTheLobbyIsKeptForLater)
{
    reply("login", R"({"user_id":345})");
    // No header is set yet, so the purchase goes to the database instead of the model; setHeader()
    // applies it later.
    user().onIab_verify({{"last_purchase", 5}});
    EXPECT_EQ(Database("dizirarar.db").get("finish_buy_iab_verify")["last_purchase"].number(), 5);
    EXPECT_EQ(user().purchases.last_purchase_time, 0);

    auto header = std::make_shared<TestHeader>();
    user().setHeader(header);
    EXPECT_EQ(user().purchases.last_purchase, 5);

    user().setHeader({});
    // Kept while player 345 is signed in, so the header set after the login of 346 must not bring
    // it in.
    user().onIab_verify({{"last_purchase", 9}});
    reply("login", R"({"user_id":346,"last_purchase":0})");
    user().setHeader(header);
    EXPECT_NE(user().purchases.last_purchase, 9) << "another player's";
}

TEST_F(UserTest, faultyPackagesAreFetchedAgainOnceForADevice)
{
    // Counts the analytics calls whose msg is clear_error_res and forgets them, so the second
    // count covers the second login alone.
    auto cleared = [] {
        int times = 0;
        for (const auto& call : SdkSimulator::of(Sdk::Kind::Analytics).calls())
            times += call.arguments["msg"].text() == "clear_error_res";
        SdkSimulator::of(Sdk::Kind::Analytics).forgetCalls();
        return times;
    };
    DownloadController::getInstance();
    // One entry is plain text instead of a pair; it must not stop the others from being handled.
    DataCenter::set("config.download_err_res", json::parse(R"({"1070":{"a":[[2,"inbox"],[3,"12002"]]},
        "1071":{"a":[[2,"other"]]}, "345":{"1":[[6,"7"],"broken",[2,"vvip"]]}})")
                                                   .value);
    reply("login", R"({"user_id":345})");
    EXPECT_EQ(cleared(), 3);
    reply("login", R"({"user_id":345})");
    EXPECT_EQ(cleared(), 0);
}

TEST_F(UserTest, takesPartInThePayoutTestWithOneThemeOnly)
{
    // With 3 the button shows in theme 325, and theme 12002 is no part of the test; with 1 theme
    // 325 still takes part, but without the button.
    reply("login", R"({"new_abtest":{"abtest_theme_payout_btn":3}})");
    EXPECT_TRUE(user().canShowPayOutBtn(325));
    EXPECT_FALSE(user().isPayoutTest(12002));
    reply("login", R"({"new_abtest":{"abtest_theme_payout_btn":1}})");
    EXPECT_FALSE(user().canShowPayOutBtn(325));
    EXPECT_TRUE(user().isPayoutTest(325));
}

TEST_F(UserTest, kindsOfPlayersForDownloads)
{
    reply("login", R"({"level":100})");
    EXPECT_EQ(user().getDownloadUserType(), "active");
    // The level passed in counts instead of the user's own 100, even as text: "99" gives pure_new.
    EXPECT_EQ(user().getDownloadUserType({{"level", "99"}}), "pure_new");
    // An empty welcome_back_new does not make a returning player; it needs content such as a day.
    EXPECT_EQ(user().getDownloadUserType({{"welcome_back_new", Value::table()}}), "active");
    EXPECT_EQ(user().getDownloadUserType({{"welcome_back_new", {{"day", 1}}}}), "returning");
}

TEST_F(UserTest, eachLevelNeedsMoreExperienceThanTheLast)
{
    for (const char* table : {"{}", R"({"ABTest":1})"}) {
        reply("login", table);
        // Compares each level up to 2099 with the next, so 2100 is covered as well.
        for (int level = 1; level < 2100; ++level)
            ASSERT_LT(user().getDiamondLevel(level), user().getDiamondLevel(level + 1)) << table << level;
    }
    // The last login of the loop had ABTest 1, so this figure is checked under it.
    EXPECT_EQ(user().getDiamondLevel(2002), 71844106912090.0);
}

} // namespace
