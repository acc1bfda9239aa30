/*
 * Checks when the login screen reminds a player to connect an account, and what is recorded when
 * loading ends. The reminder depends on a stored time, the account fields in the data center and a
 * service that tells whether the player is being welcomed back. Each case sets these anew and then
 * asks.
 */
#include "src/Controllers/Login/LoginOffers.h"
#include "src/Common/Entrance.h"
#include "src/Common/ServerClock.h"
#include "src/Ports/Services.h"
#include "tests/player/LoginFixture.h"

#include <cmath>

namespace {

struct LoginOffersTest : LoginFixture {
    /// Moves the server's clock on to so many seconds after the reminder.
    void remindedBefore(double seconds)
    {
        // Whole seconds keep the limit exact: 86400 is still too early and 86401 is due.
        double now = std::floor(ServerClock::getServerTime() / 1000);
        Store::shared().set("UserGuide_login_v1", now - seconds);
    }
};

TEST_F(LoginOffersTest, remindsOfAnAccountOnceADayWhileOneIsMissing)
{
    connect();
    const struct {
        double reminded;
        const char *facebook, *email;
        bool isShown;
    } cases[] = {
        {86400, "", "", false},  {86401, "", "", true},           {86401, "", "me@home", true},
        {86401, "55", "", true}, {86401, "55", "me@home", false},
    };
    for (const auto& c : cases) {
        remindedBefore(c.reminded);
        DataCenter::updateUserData("facebook_id", c.facebook);
        DataCenter::updateUserData("email_login", c.email);
        EXPECT_EQ(LoginOffers::isLoadingOverShowLoginBtn(), c.isShown) << c.reminded << c.facebook << c.email;
    }
    remindedBefore(90000);
    // The reminder was due after 90,000 seconds and an account is lacking, but the reset starts
    // the day afresh.
    LoginOffers::resetLastLogin();
    DataCenter::updateUserData("facebook_id", "");
    EXPECT_FALSE(LoginOffers::isLoadingOverShowLoginBtn());
}

TEST_F(LoginOffersTest, nobodyIsRemindedWhileHeIsWelcomedBack)
{
    connect();
    remindedBefore(90000);
    Services::provideValue("UserBackController.isUserBackAvailable", login(),
                           [](const Value&) { return Value(true); });
    EXPECT_FALSE(LoginOffers::isLoadingOverShowLoginBtn());
}

TEST_F(LoginOffersTest, theFirstLobbyOfADeviceIsKept)
{
    auto& marks = Entrance::getInstance().RECORD_TIME;
    // The mark is stored in whole seconds, 1000. Each onLoadEnd empties the marks, and the later
    // 2000 must not replace the first time.
    marks["recv_enter_lobby"] = 1000.9;
    LoginOffers::onLoadEnd(0);
    EXPECT_TRUE(marks.empty());
    marks["recv_enter_lobby"] = 2000;
    LoginOffers::onLoadEnd(0);
    EXPECT_EQ(Store::shared().integer("first_start_time"), 1000);
}

} // namespace
