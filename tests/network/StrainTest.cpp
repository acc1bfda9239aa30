#include "engine/core/Log.h"
#include "server/Command.h"
#include "server/ResourceServer.h"
#include "server/TlsServer.h"
#include "tests/network/Session.h"

#include <asio.hpp>
#include <asio/ssl.hpp>

#include <filesystem>
#include <future>

namespace {

const Command longReplyCommand(
    "test_long_reply",
    [](Call& call) {
        return Value{{"text", std::string(static_cast<size_t>(call.fields["bytes"].integer()), 'a')}};
    },
    Command::Open);

/// A client that sends whatever it likes. Its calls block.
struct RawClient {
    explicit RawClient(int port)
    {
        stream.lowest_layer().connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
    }

    void send(const std::string& bytes)
    {
        asio::error_code closed;
        stream.handshake(asio::ssl::stream_base::client, closed);
        asio::write(stream, asio::buffer(bytes), closed);
    }
    /// Reads so many bytes, or fewer when the server closes the connection.
    std::string read(size_t count)
    {
        asio::error_code closed;
        std::string bytes(count, 0);
        bytes.resize(asio::read(stream, asio::buffer(bytes), closed));
        return bytes;
    }

    asio::io_context network;
    asio::ssl::context context{asio::ssl::context::tls_client};
    asio::ssl::stream<asio::ip::tcp::socket> stream{network, context};
};

class StrainTest : public Session {
protected:
    StrainTest()
    {
        logs::setSink([this](logs::Level, std::string_view line) { log += line; });
    }
    ~StrainTest() override { logs::setSink(nullptr); }

    /// Whether the game server sends `count` bytes in reply to these.
    bool isAnswered(const std::string& bytes, size_t count = 4)
    {
        auto client = std::async(std::launch::async, [&, port = door.port()] {
            RawClient raw(port);
            raw.send(bytes);
            return raw.read(count).size() == count;
        });
        while (client.wait_for(std::chrono::seconds(0)) != std::future_status::ready) door.serve(0.01);
        return client.get();
    }

    std::string log;
    Certificates certificates{folder + "/certificates"};
    TlsServer door{server, certificates, 0};
};

TEST_F(StrainTest, aHostileClientLosesItsOwnConnectionOnly)
{
    auto askFor = [](size_t bytes) { return Messages::write("test_long_reply", {{"bytes", bytes}}); };
    constexpr size_t kLarge = 1 << 20, kBurst = 20;
    std::string burst;
    for (size_t i = 0; i < kBurst; ++i) burst += askFor(kLarge);

    EXPECT_FALSE(isAnswered(Messages::write("get_json_config", {{"file_name", std::string(100'000, 'a')}})));
    EXPECT_FALSE(isAnswered(askFor(Messages::kMost) + askFor(1))) << "the reply is too long";
    EXPECT_FALSE(isAnswered(burst, kBurst * kLarge)) << "too many replies wait";
    EXPECT_TRUE(isAnswered(askFor(kLarge), kLarge));
}

TEST_F(StrainTest, aConnectionWithoutHandshakeIsClosed)
{
    RawClient idle(door.port());
    idle.stream.lowest_layer().non_blocking(true);
    auto isClosedAfter = [&](double seconds) {
        Clock::advance(seconds);
        door.serve(0.05);
        char byte;
        asio::error_code error;
        idle.stream.next_layer().read_some(asio::buffer(&byte, 1), error);
        return error == asio::error::eof;
    };
    EXPECT_FALSE(isClosedAfter(0));
    EXPECT_TRUE(isClosedAfter(11));
}

TEST_F(StrainTest, theResourceServerTakesNoOrdersAndNoLogLinesFromClients)
{
    ResourceShelf shelf(folder);
    ResourceServer resources(shelf, certificates, 0);
    auto running = std::async(std::launch::async, [&] { resources.run(); });
    auto statusOf = [&](const std::string& request) {
        RawClient raw(resources.port());
        raw.send(request);
        return raw.read(12);
    };
    EXPECT_EQ(statusOf("GET /plan/lobby/missing HTTP/1.1\r\n\r\n"), "HTTP/1.1 404");
    EXPECT_EQ(statusOf("POST /log HTTP/1.1\r\nContent-Length: 5\r\n\r\na\nb\033c"), "HTTP/1.1 200");
    resources.stop();
    running.get();
    EXPECT_EQ(log, "POST /log HTTP/1.1 a b c");
    EXPECT_EQ(std::filesystem::status(certificates.key).permissions(), std::filesystem::perms(0600));
}

} // namespace
