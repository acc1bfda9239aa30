/*
 * Checks which event packages are downloaded on the loading screen, which follow later, and what
 * stays closed until they have come. The fixture publishes small packages and restarts the device;
 * a test then feeds login or reconnect replies to the network controller and reads the download
 * lists. The activity hub turns those replies into downloads, and it also holds back classes and
 * callbacks.
 */
#include "engine/core/Json.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/SystemController.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "tests/packages/Device.h"

namespace {

struct EventPackages : PackagesTest {
    EventPackages()
    {
        for (const char* key : {"beer_pass", "summer_pass", "ski_fun_pass", "mid_autumn_sign",
                                "mid_autumn_pass", "magic_deal", "new_slot_12002", "boxing_shop", "gow_act"})
            publish(key, {{std::string(key) + "/note.txt", key}});
        restart();
        User::getInstance();
    }
    static ActivityCenterControl& hub() { return ActivityCenterControl::getInstance(); }
    static void logIn(const char* reply)
    {
        // The hub is created on its first use, so it is called here to exist before the reply is
        // handled.
        hub();
        SystemController::getInstance().oncmd("login", json::parse(reply).value);
    }
    std::set<std::string> forced()
    {
        // These are the packages that the player has to wait for, as a set, because their order
        // does not matter here.
        std::set<std::string> keys;
        for (const auto& pack : downloads().getEntranceDownloadList()) keys.insert(pack.first.key);
        return keys;
    }
};

TEST_F(EventPackages, comeOnTheLoadingScreenAfterItOrADayAhead)
{
    logIn(R"({"user_id": 1, "level": 50,
        "activity_data": {"5004704": {"is_sign": 0}, "30073": {"tid": 12002}},
        "inbox_expired_prize": {"40025": {"chest": {"coins": 1}}},
        "daily_config": {
            "lobby_display": [{"type": 5004803, "login": 1, "end_time": 9}, {"type": 5005903, "login": 1, "end_time": 9},
                              {"type": 30073, "end_time": 9}],
            "next_day_activity_list": {"lobby_display": [{"type": 5004203}]}}})");
    // A login popup, a sign-in with the pass that it needs, and an ended deal with a chest. The ski pass is
    // locked.
    EXPECT_EQ(forced(),
              (std::set<std::string>{"beer_pass", "mid_autumn_sign", "mid_autumn_pass", "magic_deal"}));

    // What was not forced follows once the loading screen is done: today's events in the order of
    // the lobby list, then that of the next day. The forced ones are absent because the test only
    // asked for their list.
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH);
    frames(2);
    EXPECT_EQ(zips(), "ski_fun_pass new_slot_12002 summer_pass");
}

TEST_F(EventPackages, comeForAnEventThatBeganWhileTheConnectionWasLost)
{
    logIn(R"({"user_id": 1, "level": 50, "daily_config": {"lobby_display": []}})");
    Value today = {{"lobby_display", Value::list({{{"type", 5004803}, {"end_time", 9}}})}};
    // No loading screen follows a reconnect, so the new event's package has to be fetched without
    // waiting for its end.
    SystemController::getInstance().oncmd("reconnect", {{"daily_config", today}});
    frames(2);
    EXPECT_EQ(zips(), "beer_pass");
}

TEST_F(EventPackages, areToldFromCommonOnesThatAnEventBorrows)
{
    // A key leads back to an activity only if the package is its own; a shared one gives an empty
    // name.
    EXPECT_EQ(hub().getActivityNameByResKey("beer_pass"), "beer_pass");
    EXPECT_EQ(hub().getActivityNameByResKey("commontips"), "");
}

TEST_F(EventPackages, holdBackAnActivitysClassesUntilTheyHaveCome)
{
    auto node = std::make_shared<Node>();
    int calls = 0;
    // True means that there is nothing to wait for, and the callback is not run. False means that
    // it will run once the package has come.
    EXPECT_TRUE(hub().registerDownloadCallback("nobody", *node, [&] { ++calls; }));
    EXPECT_FALSE(hub().registerDownloadCallback("mid_autumn_sign", *node, [&] { ++calls; }));
    EXPECT_FALSE(hub().getObjectClass("mid_autumn_sign", "LobbyAd"));

    // Another activity's package must not set off the callback.
    fetch("beer_pass");
    EXPECT_EQ(calls, 0);
    fetch("mid_autumn_sign");
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(hub().getObjectClass("mid_autumn_sign", "/LobbyAd"));
    // The activity's own classes are there now, with or without a leading slash in the name, but
    // it also needs the pass. The stricter query stays empty until that has come too.
    EXPECT_FALSE(hub().getObjectClassIfDownloaded("mid_autumn_sign", "LobbyAd"));
    fetch("mid_autumn_pass");
    EXPECT_TRUE(hub().getObjectClassIfDownloaded("mid_autumn_sign", "LobbyAd"));
    EXPECT_FALSE(hub().getObjectClass("mid_autumn_sign", "NoSuchClass"));
}

TEST_F(EventPackages, mustHaveComeBeforeTheirEventResumesAFeature)
{
    // This controller agrees to resume in any case, so the package alone decides the two results
    // below.
    struct Game : BaseActController {
        Game() : BaseActController({.name = "gow_act"}) {}
        bool checkResumeFeature() const override { return true; }
    } game;
    const auto& event = *std::ranges::find(ActivityTables::RewardThemeActAutoPopConfig(), game.getActId(),
                                           &ActivityTables::RewardThemeAct::ActivityType);
    EXPECT_FALSE(event.ResumeFeatureAutoPop());
    fetch("gow_act");
    EXPECT_TRUE(event.ResumeFeatureAutoPop());
}

} // namespace
