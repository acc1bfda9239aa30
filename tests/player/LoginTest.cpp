/*
 * Drives a client through logins on a simulated network: sessions that are lost, kicked, left for
 * hours or tied to a platform account, and what the client then sends, shows and stores. The tests
 * act through connect(), breakLine(), login() and SocketBridge, let time run with step(), and then
 * look at the recorded messages, the count of lobbies and the SDK simulators. sent() counts the
 * messages of a name since it was last asked and drops them, so a second question about the same
 * name starts from zero.
 */
#include "engine/core/Log.h"
#include "platform/Credentials.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/DeviceFlags.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Community/CommunityController.h"
#include "tests/player/LoginFixture.h"

namespace {

class LoginTest : public LoginFixture {};

TEST_F(LoginTest, leadsToTheLobby)
{
    connect();
    EXPECT_EQ(sent("login"), 1);
    EXPECT_EQ(lobbies, 1);
    EXPECT_EQ(DataCenter::get("user.user_id").number(), static_cast<double>(User::getInstance().getUserID()));
}

TEST_F(LoginTest, asksForTheLobbyAgainWhenItsReplyWasLost)
{
    network.silence("enter_lobby");
    connect();
    EXPECT_EQ(lobbies, 0);
    breakLine();
    step(3);
    EXPECT_EQ(sent("reconnect"), 1);
    EXPECT_EQ(lobbies, 1);
    breakLine();
    step(3);
    // One is the request whose reply was silenced, the other follows the reconnect; the second
    // break adds none.
    EXPECT_EQ(sent("enter_lobby"), 2) << "who is in the game stays there";
}

TEST_F(LoginTest, comesBackAfterAKickOnlyWhenThePlayerWants)
{
    connect();
    network.push("keepalive", {{"multi_device_login", 1}});
    step(1);
    // Without the kick a break brings a reconnect within three seconds. Here five pass without
    // one, and the single login counted is that of connect().
    breakLine();
    step(5);
    EXPECT_EQ(sent("reconnect"), 0);
    EXPECT_EQ(sent("login"), 1);

    login().reLaunch();
    step(3);
    EXPECT_EQ(sent("login"), 1);
    EXPECT_FALSE(User::getInstance().isKickOff());
    pressPlay();
    EXPECT_EQ(lobbies, 2);
}

/// To a server that can't start.
struct DeadLine : Line {
    State poll(std::string&) override { return State::Closed; }
    void write(const std::string&) override {}
    std::string fault() const override { return advice(); }
    std::string advice() const override { return "Free some space."; }
};

TEST_F(LoginTest, showsAtOnceWhatOnlyThePlayerCanMend)
{
    // Looked up anew at each call and null while the scene has no such button, so no pointer is
    // kept over a click that may replace it.
    auto retry = [] { return dynamic_cast<Button*>(Stage::shared().scene()->findDeep("retry_btn")); };
    Stage::shared().runScene(std::make_shared<Scene>("start"));
    SocketBridge::getInstance().setLines([](auto&, int) { return std::make_unique<DeadLine>(); });
    connect();
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(retry());
        retry()->click();
        step(2);
    }
    EXPECT_TRUE(retry());
    // From here on nobody clicks: with a working line the client has to get through by itself and
    // take the button away.
    SocketBridge::getInstance().setLines(network.lines());
    step(10);
    EXPECT_FALSE(retry());
    EXPECT_EQ(lobbies, 1);
}

TEST_F(LoginTest, isSentAgainWhenTheLineDropsBeforeItsReply)
{
    connect();
    network.silence("login");
    login().reLogin();
    step(1);
    breakLine();
    step(3);
    // These are the login of connect(), the silenced one of reLogin() and its repetition after the
    // break.
    EXPECT_EQ(sent("login"), 3);
    pressPlay();
    EXPECT_EQ(lobbies, 2);
}

TEST_F(LoginTest, startsAnewAfterAnHourAwayOrANewDay)
{
    struct Case {
        double left, away; // seconds: to midnight when the player leaves, and until the return
        int logins;
    };
    constexpr double midnight = 1767225600 + 86400;
    struct Feature : Controller {
        void reset() override { ++resets; }
        int resets = 0;
    } feature;
    connect();
    // 3599 seconds away keep the session and 3600 end it. After 20 seconds away with 30 left, the
    // player is back 10 seconds before midnight and goes on; with 10 left it is 10 seconds past,
    // and a login is due.
    for (const Case& c : {Case{80000, 3599, 0}, Case{80000, 3600, 1}, Case{30, 20, 0}, Case{10, 20, 1}}) {
        // Two seconds early, because the step(2) that completes the login brings the clock to
        // c.left before midnight.
        Clock::setWall(midnight - c.left - 2);
        login().reLogin();
        step(2);
        // Drops the login just made, so that only one caused by the return is counted.
        sent("login");
        feature.resets = 0;
        SocketBridge::getInstance().enterBackground();
        step(kFrame);
        Clock::setWall(midnight - c.left + c.away);
        SocketBridge::getInstance().enterForeground();
        step(3);
        EXPECT_EQ(sent("login"), c.logins) << c.left << " " << c.away;
        EXPECT_EQ(feature.resets, c.logins) << c.left << " " << c.away;
    }
}

TEST_F(LoginTest, startsAnewWhenTheDeviceHasSlept)
{
    connect();
    sent("login");
    Clock::advance(9 * 3600);
    step(3);
    EXPECT_EQ(sent("login"), 1);
    Clock::setWall(User::getInstance().getNextDayTs() - 20);
    // From 20 seconds before the day ends, 61 more lead 41 past it: one login. The next 61 stay
    // within the new day, so a gap of that length is no reason by itself.
    for (int logins : {1, 0}) { // past midnight, and on the new day
        Clock::advance(61);
        step(3);
        EXPECT_EQ(sent("login"), logins);
    }
}

TEST_F(LoginTest, aCloudPlayerIsKnownByTheIdOfEarlierSessions)
{
    auto nextLogin = [this] {
        network.sent.clear();
        login().reLogin();
        step(2);
        // A message holds its name at [1] and its body at [2]; the projection lets find() compare
        // the names.
        return (*std::ranges::find(network.sent, "login", [](const Value& m) { return m[1].text(); }))[2];
    };
    Device::shared().use("samsung_cloud");
    connect();
    Value first = nextLogin();
    EXPECT_EQ(first["uuid"].text(), Device::shared().id());
    EXPECT_EQ(first["luuid"].text(), "nil");

    sdk(Sdk::Kind::SignIn).setReply("getCloudIds", {{"LAST_UUID", "earlier"}, {"TEMP_UUID", "now"}});
    Value second = nextLogin();
    EXPECT_EQ(second["uuid"].text(), "earlier");
    EXPECT_EQ(second["tuuid"].text(), "now");
}

TEST_F(LoginTest, theNotificationCallbackRunsOnceAndOnIOSASecondLater)
{
    connect();
    for (const char* device : {"android", "ios"}) {
        Device::shared().use(device);
        int calls = 0;
        login().setNotificationCallback([&calls] { ++calls; });
        for (int returns = 0; returns < 2; ++returns) {
            SocketBridge::getInstance().enterForeground();
            // Two returns come to 0.4 seconds, less than the wait on iOS; the later step(2)
            // outlasts it.
            step(0.2);
        }
        EXPECT_EQ(calls, Device::shared().isIOS() ? 0 : 1);
        step(2);
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(LoginTest, theServerLearnsWhetherItMayNotify)
{
    connect();
    auto comeBack = [this] {
        SocketBridge::getInstance().enterBackground();
        step(1);
        SocketBridge::getInstance().enterForeground();
        step(2);
        auto told = std::ranges::find(network.sent, "open_broadcast",
                                      [](const Value& message) { return message[1].text(); });
        Value open = told == network.sent.end() ? Value() : (*told)[2]["open"];
        // Comes after the value is taken out: this drops the message, so that the next round finds
        // only what is new.
        sent("open_broadcast");
        return open;
    };
    EXPECT_EQ(comeBack(), Value(0));
    sdk(Sdk::Kind::Push).setReply("getFCMToken", "token");
    CommunityController::askForNotifications();
    step(1);
    EXPECT_EQ(comeBack(), Value(1));
    EXPECT_EQ(sent("update_fcm_token"), 1);
    EXPECT_FALSE(comeBack().exists()) << "nothing has changed";
}

TEST_F(LoginTest, iOSOpensItsSettingsForThoseWhoRefusedNotifications)
{
    Device::shared().use("ios");
    connect();
    SdkSimulator& push = sdk(Sdk::Kind::Push);
    push.setMood("requestPermission", SdkSimulator::Mood::Fail);
    // The first refusal opens nothing; a second ask, refused again, leads to the settings.
    for (int pages : {0, 1}) {
        CommunityController::askForNotifications();
        step(1);
        EXPECT_EQ(sdk(Sdk::Kind::Browser).count("openURL"), pages);
    }
    push.setMood("requestPermission", SdkSimulator::Mood::Succeed);
    SocketBridge::getInstance().enterForeground();
    step(2);
    EXPECT_TRUE(DeviceFlags::isOpenNotifStatus());
}

TEST_F(LoginTest, byAPlatformSignsOutOfAccountsThatAreNotThePlayers)
{
    connect();
    SdkSimulator& signIn = sdk(Sdk::Kind::SignIn);
    signIn.setReply("getPlayerId", "somebody");
    // A foreign player id at an ordinary login signs nobody out; the connect event below does.
    login().reLogin();
    step(3);
    EXPECT_EQ(signIn.count("backgroundLogout"), 0);
    EventCenter::pushEvent(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_SUCCESS, ACCOUNT_PLATFORM::FACEBOOK);
    step(3);
    EXPECT_EQ(signIn.count("backgroundLogout"), 1);
}

TEST_F(LoginTest, secretsStayInProtectedStorage)
{
    std::string heard;
    logs::setLevel(logs::Level::Debug);
    logs::setSink([&heard](logs::Level, std::string_view line) { heard += line; });
    Store::shared().set("mirt_login_userdefault_key", "plain-credential-of-old");
    sdk(Sdk::Kind::Push).setReply("getFCMToken", "push-token-4711");
    DeviceFlags::setOpenNotifStatus(true);
    connect();
    breakLine();
    step(5);
    login().reLogin();
    step(5);
    logs::setSink(nullptr);
    logs::setLevel(logs::Level::Info);

    std::string credential = Credentials::read("mirt_login_userdefault_key");
    ASSERT_GT(credential.size(), 10u);
    ASSERT_EQ(Credentials::read("saved_fcm_token"), "push-token-4711");
    // Sharing has to stay the last kind, or the calls of those after it go unsearched.
    for (int kind = 0; kind <= static_cast<int>(Sdk::Kind::Sharing); ++kind)
        for (const auto& call : sdk(static_cast<Sdk::Kind>(kind)).calls())
            heard += json::write(call.arguments);
    heard += json::write(DataCenter::roots());
    Stage::shared().clear();
    Singles::endAll(); // stores are on the disk
    for (const std::string& name : Files::listPath(Files::home()))
        if (!name.starts_with("credentials/")) heard += *Files::readPath(Files::inHome(name));

    // Shows that the sink did hear the session; finding no secret in an empty text would prove
    // nothing.
    EXPECT_NE(heard.find("socket_open"), heard.npos);
    for (const std::string& secret :
         {credential, std::string("plain-credential-of-old"), std::string("push-token-4711")})
        EXPECT_EQ(heard.find(secret), heard.npos) << secret;
}

} // namespace
