/*
 * Checks what the client makes of the login reply: forced updates, consent, saved games,
 * analytics, push tokens and barred accounts. Most tests lay out the fields of the next reply, log
 * in and then question the login controller or count what reached the server and the simulated
 * SDKs. These counts are cleared as they are read or before a login, so that each row stands
 * alone.
 */
#include "tests/player/LoginFixture.h"

namespace {

class LoginRulesTest : public LoginFixture {
protected:
    /// The next login's reply has these fields.
    void loginWith(const char* fields)
    {
        server.lay("login", json::parse(fields).value);
        // Only the first login of a test opens the connection; later ones reuse it. Either way two
        // seconds pass, in which the reply is handled.
        if (Socket::getInstance().isConnected())
            login().reLogin(), step(2);
        else
            connect();
    }
};

TEST_F(LoginRulesTest, versionsThatMayRun)
{
    struct Case {
        const char *device, *rules;
        int version;
        bool mustUpdate, mustForTheme, isForced;
    };
    const char* own =
        R"({"ANDROID_IOS_update":{"version_android":200,"force_android":1,"force_amazon":"1"}})";
    // Without rules from the server, 150 may run on android and 134 may not, though a theme may
    // still ask 150 to update. With rules, the server's 200 is the limit and the theme's demand
    // falls away. For amazon the rules hold a force flag but no version, and nothing is demanded.
    const Case cases[] = {
        {"android", "{}", 150, false, true, false}, {"android", "{}", 134, true, true, false},
        {"samsung", "{}", 1, false, false, false},  {"windows_store", "{}", 149, true, true, false},
        {"android", own, 200, false, false, true},  {"android", own, 199, true, false, true},
        {"amazon", own, 1, false, false, false},
    };
    EXPECT_FALSE(login().isForceUpdate());
    for (const Case& c : cases) {
        loginWith(c.rules);
        // The device changes after the login, so the rules must be applied when they are asked
        // for, not when they arrive.
        Device::shared().use(c.device);
        Device::Profile profile = Device::shared().profile();
        profile.versionCode = c.version;
        Device::shared().use(profile);
        EXPECT_EQ(login().needUpdate(), c.mustUpdate) << c.device << c.version;
        EXPECT_EQ(login().needUpdate(true), c.mustForTheme) << c.device << c.version;
        EXPECT_EQ(login().isForceUpdate(), c.isForced) << c.device << c.version;
    }
}

TEST_F(LoginRulesTest, whoIsAskedForConsent)
{
    struct Case {
        const char* block;
        bool hasAgreed, isNew, isAsked;
        int sends;
    };
    const Case cases[] = {
        {R"({"disabled":1,"policy_status":-1})", true, false, false, 0},
        {R"({"disabled":0,"policy_status":0})", false, true, false, 1},
        {R"({"disabled":0,"policy_status":1})", true, false, false, 0},
        {R"({"disabled":0,"policy_status":-1})", false, false, true, 1},
        {R"({"disabled":0,"policy_status":2})", false, false, false, 1},
    };
    for (const Case& c : cases) {
        loginWith((std::string(R"({"pactsafe":)") + c.block + "}").c_str());
        EXPECT_EQ(login().hasAgreePrivacyPolicy(), c.hasAgreed) << c.block;
        EXPECT_EQ(login().isNewPlayerPolicy(), c.isNew) << c.block;
        EXPECT_EQ(login().canShowPolicyDialog(), c.isAsked) << c.block;
        // Called in every row, also when nobody is asked. The server hears of it unless the player
        // has agreed already.
        login().agreePolicy();
        EXPECT_EQ(sent("update_pactsafe_info"), c.sends) << c.block;
    }
}

TEST_F(LoginRulesTest, theLastAccountOfADevice)
{
    struct Case {
        const char *device, *history, *data;
    };
    const char* all = R"([{"user_type":1,"google":"g1","apple":"a1","samsung":"s1","fb":"f1"}])";
    // Each platform prefers its own sign-in, and amazon takes fb although all four are there. An
    // id of 0 or an empty text counts as none, which leads android to fb as well. For guests,
    // user_type 0, samsung takes up the uuid and android does not.
    const Case cases[] = {
        {"android", all, R"({"thirdparty_plat":"google","thirdparty_other_info":{"playerId":"g1"}})"},
        {"ios", all, R"({"thirdparty_plat":"apple","thirdparty_other_info":{"playerId":"a1"}})"},
        {"samsung_cloud", all, R"({"thirdparty_plat":"samsung","thirdparty_other_info":{"playerId":"s1"}})"},
        {"amazon", all, R"({"thirdparty_plat":"fb","thirdparty_other_info":{"facebook_id":"f1"}})"},
        {"android", R"([{"user_type":1,"google":0,"apple":"","samsung":0,"fb":"12345"}])",
         R"({"thirdparty_plat":"fb","thirdparty_other_info":{"facebook_id":"12345"}})"},
        {"android", R"([{"user_type":0,"uuid":"u1"},{"user_type":0}])", "{}"},
        {"samsung", R"([{"user_type":0,"uuid":"u1"},{"user_type":0}])", R"({"uuid":"u1"})"},
        {"android", "[]", "{}"},
    };
    for (const Case& c : cases) {
        Device::shared().use(c.device);
        EXPECT_EQ(json::write(login().buildLoginDataByHistory(json::parse(c.history).value)), c.data)
            << c.device;
    }
}

TEST_F(LoginRulesTest, savedGamesBelongToPlayerOrDevice)
{
    login().saveBonus(12002, {{"bonus_id", 1}});
    // The key joins the theme and the user's id. Before the login there is no id; afterwards 12002
    // and 345 make 12002345.
    EXPECT_EQ(Database("dizirarar.db").get("bonus_game_data12002")["bonus_id"].number(), 1);
    EXPECT_TRUE(login().loadPlayedThemes().isTable());
    login().savePick(12002, {{"pick", 1}});
    login().SavePlayedThemes(Value::list({12002}));

    loginWith(R"({"user_id":345})");
    // The bonus belongs to the player, so the one saved before the login is out of sight. The pick
    // and the played themes are still found below, as they belong to the device.
    EXPECT_FALSE(login().getBonus(12002).exists());
    login().saveBonus(12002, {{"bonus_id", 2}});
    EXPECT_EQ(Database("dizirarar.db").get("bonus_game_data12002345")["bonus_id"].number(), 2);
    // Saving an empty value removes the bonus.
    login().saveBonus(12002, {});
    EXPECT_FALSE(login().getBonus(12002).isTable());
    EXPECT_EQ(login().getPick(12002)["pick"].number(), 1);
    EXPECT_EQ(login().loadPlayedThemes().length(), 1u);
}

TEST_F(LoginRulesTest, loginDaysAreReported)
{
    constexpr double hour = 3600;
    struct Case {
        const char* device;
        double hoursSinceFirst;
        const char* events;
    };
    for (const Case& c : {Case{"android", 1, "Login GP_Login "},
                          Case{"windows_store", 30, "Login GP_Day2Login "}, Case{"amazon", 72, "Login "}}) {
        Device::shared().use(c.device);
        // The reply tells when the first login was, in seconds. One hour ago reports GP_Login, 30
        // hours ago the second day's event.
        auto flogin = static_cast<int64_t>(Clock::wall() - c.hoursSinceFirst * hour);
        sdk(Sdk::Kind::Analytics).forgetCalls();
        loginWith(("{\"new_user\":null,\"flogin\":" + std::to_string(flogin) + "}").c_str());
        std::string events;
        for (const auto& call : sdk(Sdk::Kind::Analytics).calls())
            if (call.arguments["name"].exists()) events += call.arguments["name"].text() + " ";
        EXPECT_NE(events.find(c.events), events.npos) << events;
    }
}

TEST_F(LoginRulesTest, privacyIsToldWhenItChanges)
{
    auto told = [this] {
        int sharing = sdk(Sdk::Kind::Attribution).count("trackThirdPartySharing");
        int consent = sdk(Sdk::Kind::Analytics).count("setConsent");
        sdk(Sdk::Kind::Attribution).forgetCalls();
        sdk(Sdk::Kind::Analytics).forgetCalls();
        // Two digits: first the calls about sharing, then those about consent, both since the last
        // time this was asked.
        return std::to_string(sharing) + std::to_string(consent);
    };
    loginWith(R"({"eu_country":1})");
    EXPECT_EQ(told(), "11");
    EXPECT_EQ(Store::shared().text("eeaPrivacy"), "[true,true,true,true,true,true,true]");
    loginWith(R"({"eu_country":1})");
    EXPECT_EQ(told(), "00");
    loginWith(R"({"eu_country":0})");
    // Leaving the EU is told to the attribution SDK but not as a new consent; in the stored list
    // only the first entry changes.
    EXPECT_EQ(told(), "10");
    EXPECT_EQ(Store::shared().text("eeaPrivacy"), "[false,true,true,true,true,true,true]");
}

TEST_F(LoginRulesTest, thePushTokenIsPolledForAndToldOnce)
{
    connect();
    sdk(Sdk::Kind::Push).forgetCalls();
    login().requestAndPollFCMToken();
    step(3.5);
    // A second request while the first still polls must not lead to a second message to the
    // server.
    login().requestAndPollFCMToken();
    EXPECT_EQ(sdk(Sdk::Kind::Push).count("requestFCMToken"), 0) << "the login has asked already";
    sdk(Sdk::Kind::Push).setReply("getFCMToken", "t1");
    // The polling finds the token within 1.1 seconds. Once it is sent, neither a further call nor
    // 20 seconds send it again.
    step(1.1);
    EXPECT_EQ(sent("update_fcm_token"), 1);
    login().sendFCMToken();
    step(20);
    EXPECT_EQ(sent("update_fcm_token"), 0);
}

TEST_F(LoginRulesTest, withoutATokenThePlatformIsAskedOnceAMonth)
{
    constexpr double day = 86400;
    connect(); // asks, as it was never done
    step(11);
    sdk(Sdk::Kind::Push).forgetCalls();
    double asked = Store::shared().number("saved_fcm_token_time");
    // The month is 31 days from the stored time of the last request: 30.9 days are too few.
    Clock::setWall(asked + 30.9 * day);
    login().sendFCMToken();
    EXPECT_EQ(sdk(Sdk::Kind::Push).count("requestFCMToken"), 0);
    Clock::setWall(asked + 31 * day);
    login().sendFCMToken();
    EXPECT_EQ(sdk(Sdk::Kind::Push).count("requestFCMToken"), 1);
}

TEST_F(LoginRulesTest, noonIsCrossedByTheHoursOfUtcPlusEight)
{
    // Gives the time of an hour at UTC+8, counted from a midnight in UTC: at(0, 12) is 04:00 in
    // UTC. The third case starts at 2 in the morning and ends three days later, so noon lies
    // between.
    auto at = [](double day, double hour) { return 1767225600 + day * 86400 + (hour - 8) * 3600; };
    EXPECT_TRUE(LoginTasks::isAfteroon(at(0, 11), at(0, 12)));
    EXPECT_FALSE(LoginTasks::isAfteroon(at(0, 13), at(0, 14)));
    EXPECT_TRUE(LoginTasks::isAfteroon(at(0, 2), at(3, 12.5)));
}

TEST_F(LoginRulesTest, accountsThatMayNotPlayStayOutOfTheLobby)
{
    // The flag may come as a number or as text, and both must keep the player out. With 403 the
    // play button still leads to the lobby.
    for (const char* flag : {"404", "\"500\""}) {
        loginWith((std::string(R"({"user_flag":)") + flag + "}").c_str());
        EXPECT_EQ(lobbies, 0) << flag;
    }
    loginWith(R"({"user_flag":403})");
    pressPlay();
    EXPECT_EQ(lobbies, 1);
}

} // namespace
