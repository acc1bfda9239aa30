#include "engine/core/Clock.h"
#include "engine/io/Authorities.h"
#include "platform/TlsLine.h"
#include "server/TlsServer.h"
#include "tests/network/Session.h"

namespace {

class TlsTest : public Session {
protected:
    TlsTest()
    {
        SocketBridge::getInstance().setLines(openTlsLine);
        SocketBridge::getInstance().setCallback([this](MessageType type, const Value& data) {
            if (type == MessageType::socket_open)
                SocketBridge::getInstance().sendTable(Value::list({"login", {{"uuid", "device-1"}}}));
            told.push_back(type);
            if (type == MessageType::socket_message && !answer) answer = data;
        });
    }

    /// Frames as long as real ones, in which the server works.
    bool playUntil(MessageType wanted)
    {
        for (double end = Clock::real() + 20; Clock::real() < end;) {
            if (!told.empty() && told.back() == wanted) return true;
            door.serve(kFrame);
            step(kFrame);
        }
        return false;
    }

    Certificates certificates{folder + "/certificates"};
    TlsServer door{server, certificates, 0};
    std::vector<MessageType> told;
    Value answer; // the first
};

TEST_F(TlsTest, aServerIsBelievedOnlyWithACertificateThatIsTrusted)
{
    SocketBridge::getInstance().init("127.0.0.1", door.port());
    ASSERT_TRUE(playUntil(MessageType::socket_error));
    EXPECT_EQ(told.size(), 1u);

    Authorities::trust(certificates.authority);
    told.clear();
    double began = Clock::real();
    SocketBridge::getInstance().init("127.0.0.1", door.port());
    ASSERT_TRUE(playUntil(MessageType::socket_message));
    EXPECT_LT(Clock::real() - began, 2); // it never waits for a time limit
    EXPECT_EQ(answer[1].text(), "login");
    EXPECT_EQ(answer[2]["coins"].number(), 10'000'000);
}

} // namespace
