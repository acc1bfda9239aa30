/*
 * Puts a TLS game server and a resource server under strain from raw TLS clients and checks which
 * connections survive. The blocking client calls run on a thread of their own while the test
 * thread keeps the server serving, and the outcome is read from how many bytes arrive before the
 * connection ends. Time limits are reached by advancing the clock instead of waiting.
 */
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

// The client chooses the size of the reply, so a request of a few bytes can demand megabytes.
const Command longReplyCommand(
    "test_long_reply",
    [](Call& call) {
        return Value{{"text", std::string(static_cast<size_t>(call.fields["bytes"].integer()), 'a')}};
    },
    Command::Open);

// Texts are appended without separators in the order the commands ran, so for one-letter notes the
// length is the number of messages handled. Tests empty it before they count.
std::string notes;
const Command noteCommand(
    "test_note",
    [](Call& call) {
        notes += call.fields["note"].text();
        return Value();
    },
    Command::Open);

std::string note(const char* text)
{
    return Messages::write("test_note", {{"note", text}});
}

/// A client that sends whatever it likes. Its calls block.
struct RawClient {
    // Connects over TCP only. The system completes this from the listening socket's queue, so it
    // may run on the test thread while nobody serves.
    explicit RawClient(int port)
    {
        stream.lowest_layer().connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
    }

    void send(const std::string& bytes)
    {
        asio::error_code closed;
        // The handshake waits for the server, so the first send must run inside served(). The flag
        // is set even if the handshake fails, and errors are dropped here; a lost connection shows
        // in what read() returns.
        if (!std::exchange(isGreeted, true)) stream.handshake(asio::ssl::stream_base::client, closed);
        asio::write(stream, asio::buffer(bytes), closed);
    }
    /// Reads so many bytes, or fewer when the server closes the connection.
    std::string read(size_t count)
    {
        asio::error_code closed;
        std::string bytes(count, 0);
        // asio::read returns at a full buffer or an error, so a result shorter than `count` means
        // that the connection ended.
        bytes.resize(asio::read(stream, asio::buffer(bytes), closed));
        return bytes;
    }

    /// Whatever has come is lost.
    bool isClosed()
    {
        // Reads the TCP socket beneath TLS until it is empty, after which the TLS stream can't be
        // used any more. An open connection ends the loop with "would block", an orderly close
        // with eof; only the latter counts as closed.
        char bytes[4096];
        asio::error_code error;
        stream.lowest_layer().non_blocking(true);
        while (!error) stream.next_layer().read_some(asio::buffer(bytes), error);
        return error == asio::error::eof;
    }

    // The stream refers to the two members above it, so they must be declared before it and
    // outlive it.
    asio::io_context network;
    asio::ssl::context context{asio::ssl::context::tls_client};
    asio::ssl::stream<asio::ip::tcp::socket> stream{network, context};
    bool isGreeted = false;
};

class StrainTest : public Session {
protected:
    StrainTest()
    {
        logs::setSink([this](logs::Level, std::string_view line) { log += line; });
    }
    // The sink holds `this` and must be gone before the fixture is.
    ~StrainTest() override { logs::setSink(nullptr); }

    /// What a client's blocking calls give, while the server serves.
    template <class Server, class Talk>
    static auto served(Server& server, Talk talk)
    {
        // The launch policy is needed: a deferred task would never become ready, and the loop
        // below would not end.
        auto client = std::async(std::launch::async, talk);
        while (client.wait_for(std::chrono::seconds(0)) != std::future_status::ready) server.serve(0.01);
        return client.get();
    }
    template <class Condition>
    void serveUntil(Condition holds)
    {
        // After 500 rounds it gives up silently, so callers check the condition again themselves.
        for (int i = 0; i < 500 && !holds(); ++i) door.serve(0.01);
    }
    /// Whether the game server sends `count` bytes in reply to these.
    bool isAnswered(const std::string& bytes, size_t count = 4)
    {
        // The port is copied on the test thread, so the client's thread does not touch `door`
        // while it serves.
        return served(door, [&, port = door.port()] {
            RawClient raw(port);
            raw.send(bytes);
            return raw.read(count).size() == count;
        });
    }

    std::string log;
    // Must come before `door`, which is built from it. Port 0 lets the system pick a free one,
    // which door.port() then tells.
    Certificates certificates{folder + "/certificates"};
    TlsServer door{server, certificates, 0};
};

TEST_F(StrainTest, aHostileClientLosesItsOwnConnectionOnly)
{
    auto askFor = [](size_t bytes) { return Messages::write("test_long_reply", {{"bytes", bytes}}); };
    // One reply of 1 MiB is fine, as the last check shows; twenty of them, 20 MiB, asked for in
    // one go are not.
    constexpr size_t kLarge = 1 << 20, kBurst = 20;
    std::string burst;
    for (size_t i = 0; i < kBurst; ++i) burst += askFor(kLarge);

    EXPECT_FALSE(isAnswered(Messages::write("get_json_config", {{"file_name", std::string(100'000, 'a')}})));
    // The text alone has kMost bytes, so with its wrapping the reply exceeds that. The small
    // request behind it would still be answered on an open connection, so silence means that it
    // was closed.
    EXPECT_FALSE(isAnswered(askFor(Messages::kMost) + askFor(1))) << "the reply is too long";
    EXPECT_FALSE(isAnswered(burst, kBurst * kLarge)) << "too many replies wait";
    EXPECT_TRUE(isAnswered(askFor(kLarge), kLarge));
}

TEST_F(StrainTest, aConnectionWithoutHandshakeIsClosed)
{
    RawClient idle(door.port());
    auto isClosedAfter = [&](double seconds) {
        Clock::advance(seconds);
        door.serve(0.05);
        return idle.isClosed();
    };
    // With no time passed the line must still be open, which shows that the second result comes
    // from the clock.
    EXPECT_FALSE(isClosedAfter(0));
    EXPECT_TRUE(isClosedAfter(11));
}

TEST_F(StrainTest, aFullServerClosesTheOldestLineWithoutAPlayer)
{
    // Both log in with the same uuid, so the second takes the player over and the first is left as
    // a line without one.
    RawClient kicked(door.port()), player(door.port());
    for (RawClient* client : {&kicked, &player})
        served(door, [client] {
            client->send(Messages::write("login", {{"uuid", "phone"}}));
            return client->read(4);
        });
    // A list builds each client in place and never moves it; a RawClient can't be moved, as its
    // io_context can't.
    std::list<RawClient> idle;
    for (int i = 0; i < 210; ++i) idle.emplace_back(door.port());
    serveUntil([&] { return idle.front().isClosed(); });
    EXPECT_TRUE(idle.front().isClosed());
    EXPECT_FALSE(idle.back().isClosed());
    EXPECT_TRUE(kicked.isClosed());
    // The first round shows that the player outlived the crowd, the second that a clock jump of an
    // hour does not cost the connection either.
    for (const char* words : {"still here", "awake again"}) {
        notes = "";
        player.send(note(words));
        serveUntil([] { return !notes.empty(); });
        EXPECT_EQ(notes, words);
        Clock::advance(3600); // the machine sleeps
        door.serve(0.01);
    }
}

TEST_F(StrainTest, aFloodOfMessagesLetsOthersTakeTheirTurn)
{
    RawClient busy(door.port()), other(door.port());
    // Both get their handshake done first, so the sends below go out without the server's help and
    // wait side by side when serving begins.
    for (RawClient* client : {&busy, &other})
        served(door, [client] {
            client->send(Messages::write("test_long_reply", {{"bytes", 1}}));
            return client->read(4);
        });
    notes = "";
    std::string flood;
    for (int i = 0; i < 200; ++i) flood += note("b");
    busy.send(flood);
    other.send(note("o"));
    serveUntil([] { return notes.size() == 201; });
    // At most 19 of the 200 "b" may run before the "o". If it never came, find() gives npos and
    // this fails too.
    EXPECT_LT(notes.find('o'), 20u);
}

TEST_F(StrainTest, aDownloadMayTakeLongButNotStandStill)
{
    // 32 pieces of 256 KiB make 8 MiB, meant to be more than the socket buffers hold; otherwise
    // the idle client would find the whole file there.
    constexpr size_t kPiece = 256 << 10, kSize = 32 * kPiece;
    Files::writePath(folder + "/large.zip", std::string(kSize, 'a'));
    ResourceShelf shelf(folder);
    ResourceServer resources(shelf, certificates, 0);
    RawClient slow(resources.port()), idle(resources.port());
    for (RawClient* client : {&slow, &idle})
        served(resources, [client] {
            client->send("GET /large.zip HTTP/1.1\r\n\r\n");
            return client->read(1);
        });
    // Each piece comes 10 seconds after the last, 320 seconds in all, while the idle client takes
    // nothing. The response's header adds to the bytes, so the last piece is full although one
    // byte was read before.
    for (size_t size = 0; size < kSize; size += kPiece) {
        Clock::advance(10);
        EXPECT_EQ(served(resources, [&] { return slow.read(kPiece); }).size(), kPiece);
    }
    EXPECT_LT(served(resources, [&] { return idle.read(kSize); }).size(), kSize);
    EXPECT_EQ(shelf.fetch("large.zip").body, shelf.fetch("large.zip").body) << "one copy for all";
}

TEST_F(StrainTest, theResourceServerTakesNoOrdersAndNoLogLinesFromClients)
{
    ResourceShelf shelf(folder);
    ResourceServer resources(shelf, certificates, 0);
    auto statusOf = [&](const std::string& request) {
        return served(resources, [&] {
            RawClient raw(resources.port());
            raw.send(request);
            // Twelve bytes are just the protocol and the status, as in "HTTP/1.1 404".
            return raw.read(12);
        });
    };
    EXPECT_EQ(statusOf("GET /plan/lobby/missing HTTP/1.1\r\n\r\n"), "HTTP/1.1 404");
    EXPECT_EQ(statusOf("POST /log HTTP/1.1\r\nContent-Length: 5\r\n\r\na\nb\033c"), "HTTP/1.1 200");
    // The line feed and the escape character became spaces, so a client can't start a log line of
    // its own. Comparing the whole log also shows that the GET before left nothing in it.
    EXPECT_EQ(log, "POST /log HTTP/1.1 a b c");
    EXPECT_EQ(std::filesystem::status(certificates.key).permissions(), std::filesystem::perms(0600));
}

} // namespace
