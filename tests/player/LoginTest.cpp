#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Stage.h"
#include "engine/Store.h"
#include "platform/Device.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/SdkSimulator.h"
#include "server/LocalNetwork.h"
#include "src/Common/Services.h"
#include "src/Controllers/LoginControl.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"

#include <gtest/gtest.h>

namespace {

/// The client at the login screen, and its server, in virtual time.
class LoginTest : public testing::Test {
protected:
    static constexpr double kFrame = 1 / 60.0;

    LoginTest()
    {
        Clock::useVirtual(1767225600); // midnight
        Stage::shared().clear();
        Files::setHome(folder);
        Files::setSearchPaths({"res"});
        SocketBridge::getInstance().setLines(network.lines());
        Socket::getInstance().setServer("home");
    }
    ~LoginTest() override
    {
        Stage::shared().clear();
        Singles::endAll();
        Device::shared().use("android");
        Files::setSearchPaths({});
    }

    static LoginControl& login() { return LoginControl::getInstance(); }
    void enter()
    {
        login();
        Socket::getInstance().connect();
        step(2);
    }
    void step(double seconds)
    {
        for (double end = Clock::now() + seconds - kFrame / 2; Clock::now() < end;) {
            Clock::advance(kFrame);
            Stage::shared().frame(kFrame);
        }
    }
    /// The client's messages since the last call that are about the session.
    std::string sent()
    {
        std::string names;
        for (const Value& message : std::exchange(network.sent, {}))
            for (const char* command : {"login", "reconnect", "enter_lobby", "batch_spin", "open_broadcast"})
                if (message[1].text() == command) names += message[1].text() + " ";
        return names;
    }

    std::string folder = Files::temporaryFolder("login");
    GameServer server{folder + "/server", 7};
    LocalNetwork network{server};
};

TEST_F(LoginTest, aLoginLeadsToTheLobby)
{
    bool isOpen = false;
    Services::provideValue("LobbyControl.initScene", login(), [&](const Value&) {
        isOpen = true;
        return Value();
    });
    enter();
    EXPECT_EQ(sent(), "login enter_lobby ");
    EXPECT_EQ(DataCenter::get("user.user_id").toText(), Store::shared().text("user_id"));
    EXPECT_TRUE(isOpen);
}

} // namespace
