/*
 * Runs an HTTPS server on the loopback address, with one coroutine that accepts and one for each
 * client. `accept` hands a connection to `talk`, which does the handshake and then takes requests
 * off the front of a buffer: a GET is answered from the shelf, a POST goes to the log. The
 * coroutines run inside `serve`, in the thread that calls it, so it must be called repeatedly to
 * keep clients going. After each run it closes the clients that were silent too long.
 */
#include "server/ResourceServer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "server/Identity.h"
#include "server/Lines.h"

#include <asio.hpp>

#include <array>
#include <chrono>
#include <cstdlib>
#include <stdexcept>

namespace {

using asio::ip::tcp;
using Stream = asio::ssl::stream<tcp::socket>;
using Nothing = asio::awaitable<void>;

constexpr size_t kLongestRequest = 16384, kLongestReport = 1 << 20;
constexpr std::string_view kHeadEnd = "\r\n\r\n";
constexpr int kPieces = 16;            // of a slow answer
constexpr double kLongestSilence = 30; // seconds in which no byte moves
constexpr int kSendBuffer = 64 << 10;  // a larger one hides for minutes that a slow client reads

/// One client.
struct Caller {
    Stream stream;
    // Starts at construction, so a client that connects but doesn't finish the handshake also runs
    // into the limit.
    double moved = Clock::now(); // when bytes last went either way

    bool isGone() const { return Clock::now() - moved > kLongestSilence; }
    double standing() const { return moved; }
    void close()
    {
        asio::error_code ignored;
        // Pending reads and writes then fail with an exception, which ends the client's `talk`.
        stream.lowest_layer().close(ignored);
    }
};

/// Adds what comes next to the data.
Nothing read(Caller& caller, std::string& data)
{
    constexpr size_t kAtOnce = 16384;
    size_t had = data.size();
    data.resize(had + kAtOnce);
    auto room = asio::buffer(data.data() + had, kAtOnce);
    size_t count = co_await caller.stream.async_read_some(room, asio::use_awaitable);
    data.resize(had + count);
    caller.moved = Clock::now();
}

Nothing write(Caller& caller, std::string_view bytes)
{
    // One call may take just a part of the bytes. While a client doesn't read and the buffers are
    // full, `moved` stands still, and the silence limit applies.
    while (!bytes.empty()) {
        auto rest = asio::buffer(bytes.data(), bytes.size());
        size_t count = co_await caller.stream.async_write_some(rest, asio::use_awaitable);
        bytes.remove_prefix(count);
        caller.moved = Clock::now();
    }
}

ResourceShelf::Answer answer(ResourceShelf& shelf, const std::string& request)
{
    auto words = split(request.substr(0, request.find('\r')), ' ');
    if (words.size() < 2 || words[0] != "GET" || !words[1].starts_with('/')) return {.status = 400};
    return shelf.fetch(words[1].substr(1));
}

Nothing send(Caller& caller, const ResourceShelf::Answer& answer)
{
    std::string head = format("HTTP/1.1 %d -\r\nContent-Length: %zu\r\n\r\n", answer.status, answer.length);
    co_await write(caller, head);
    std::string_view body = *answer.body;
    if (answer.seconds == 0) {
        co_await write(caller, body);
        co_return;
    }
    asio::steady_timer timer(caller.stream.get_executor());
    // Adding 1 avoids a piece of zero bytes and keeps to 16 pieces at most: 100 bytes go as 14
    // times 7 and a last 2. An answer of 8 seconds waits 500 ms before each, so `moved` stays
    // fresh.
    for (size_t piece = body.size() / kPieces + 1; !body.empty();
         body.remove_prefix(std::min(piece, body.size()))) {
        timer.expires_after(std::chrono::milliseconds(static_cast<int>(answer.seconds * 1000 / kPieces)));
        co_await timer.async_wait(asio::use_awaitable);
        co_await write(caller, body.substr(0, piece));
    }
}

size_t bodyLength(const std::string& head)
{
    // The line end in front keeps this from matching the tail of another field's name. The
    // position comes from the lower-case copy but is used in the original, so `toLower` must not
    // change the length.
    constexpr std::string_view kField = "\r\ncontent-length:";
    size_t field = toLower(head).find(kField);
    return field == head.npos ? 0 : std::strtoul(head.c_str() + field + kField.size(), nullptr, 10);
}

/// Control characters would let a client forge log lines or command the terminal.
std::string printable(std::string_view text)
{
    std::string line;
    for (char32_t letter : decodeUtf8(text))
        line += letter < 0x20 || (letter >= 0x7f && letter < 0xa0) ? " " : encodeUtf8(letter);
    return line;
}

/// What clients report about errors and consent stands in the log.
Nothing takeReport(Caller& caller, const std::string& head, std::string& data)
{
    size_t length = bodyLength(head);
    // Stops before the body is read to its end. The exception ends `talk` for this client, without
    // a reply.
    if (length > kLongestReport) throw std::length_error("a report is too long");
    while (data.size() < length) co_await read(caller, data);
    logs::info(printable(head.substr(0, head.find('\r')) + " " + data.substr(0, length)));
    // Removes this body alone, as the next request may already stand behind it.
    data.erase(0, length);
    ResourceShelf::Answer taken; // GCC 12 frees a temporary in here wrongly
    co_await send(caller, taken);
}

Nothing talk(std::shared_ptr<Caller> caller, ResourceShelf& shelf)
{
    caller->stream.lowest_layer().set_option(tcp::no_delay(true));
    caller->stream.lowest_layer().set_option(tcp::socket::send_buffer_size(kSendBuffer));
    co_await caller->stream.async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
    caller->moved = Clock::now();
    // Lives across requests, because one read can bring the end of a request and the start of the
    // next.
    std::string data;
    while (true) {
        size_t end = data.find(kHeadEnd);
        if (end == data.npos) {
            if (data.size() > kLongestRequest) co_return;
            co_await read(*caller, data);
            continue;
        }
        std::string head = data.substr(0, end);
        data.erase(0, end + kHeadEnd.size());
        if (head.starts_with("POST ")) {
            co_await takeReport(*caller, head, data);
            continue;
        }
        // A named local, since `send` refers to it across its waits.
        auto reply = answer(shelf, head);
        co_await send(*caller, reply);
        // The client still expects the rest of the announced length and would take the next reply
        // for it.
        if (reply.body->size() < reply.length) co_return; // the line breaks
    }
}

Nothing accept(tcp::acceptor& acceptor, asio::ssl::context& identity, Lines<Caller>& callers,
               ResourceShelf& shelf)
{
    asio::steady_timer pause(acceptor.get_executor());
    while (true) {
        asio::error_code error;
        tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(asio::use_awaitable, error));
        if (error) { // most likely out of descriptors, until a connection ends
            // Without the pause, an error that lasts would make this loop spin.
            pause.expires_after(std::chrono::milliseconds(100));
            co_await pause.async_wait(asio::use_awaitable);
            continue;
        }
        // A client that leaves or sends nonsense ends its own line alone.
        auto caller = std::make_shared<Caller>(Stream(std::move(socket), identity));
        callers.add(caller);
        asio::co_spawn(acceptor.get_executor(), talk(caller, shelf), [](std::exception_ptr) {});
    }
}

} // namespace

// Members are built from the top down, and the acceptor needs `network`, so that must stay above
// it.
struct ResourceServer::Running {
    asio::io_context network;
    asio::ssl::context identity;
    tcp::acceptor acceptor;
    Lines<Caller> callers;

    Running(const Certificates& certificates, int port)
        : identity(makeIdentity(certificates)),
          acceptor(network, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)})
    {
    }
};

ResourceServer::ResourceServer(ResourceShelf& shelf, const Certificates& certificates, int port)
    : running_(std::make_unique<Running>(certificates, port))
{
    asio::co_spawn(running_->network,
                   accept(running_->acceptor, running_->identity, running_->callers, shelf), asio::detached);
}

ResourceServer::~ResourceServer() = default;

int ResourceServer::port() const
{
    return running_->acceptor.local_endpoint().port();
}

void ResourceServer::serve(double seconds)
{
    // The waiting accept keeps the context supplied with work, so it can run again without a
    // restart. Fractions of a millisecond are dropped.
    running_->network.run_for(
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::duration<double>(seconds)));
    running_->callers.closeGone();
}
