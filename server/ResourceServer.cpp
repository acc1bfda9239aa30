#include "server/ResourceServer.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "server/Identity.h"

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
constexpr int kPieces = 16; // of a slow answer

ResourceShelf::Answer answer(ResourceShelf& shelf, const std::string& request)
{
    auto words = split(request.substr(0, request.find('\r')), ' ');
    if (words.size() < 2 || words[0] != "GET" || !words[1].starts_with('/')) return {400, "", 0, 0};
    return shelf.fetch(words[1].substr(1));
}

Nothing send(Stream& stream, const ResourceShelf::Answer& answer)
{
    std::string head = format("HTTP/1.1 %d -\r\nContent-Length: %zu\r\n\r\n", answer.status, answer.length);
    if (answer.seconds == 0) {
        std::array<asio::const_buffer, 2> parts = {asio::buffer(head), asio::buffer(answer.body)};
        co_await asio::async_write(stream, parts, asio::use_awaitable);
        co_return;
    }
    co_await asio::async_write(stream, asio::buffer(head), asio::use_awaitable);
    asio::steady_timer timer(stream.get_executor());
    size_t piece = answer.body.size() / kPieces + 1;
    for (size_t sent = 0; sent < answer.body.size(); sent += piece) {
        timer.expires_after(std::chrono::milliseconds(static_cast<int>(answer.seconds * 1000 / kPieces)));
        co_await timer.async_wait(asio::use_awaitable);
        size_t size = std::min(piece, answer.body.size() - sent);
        co_await asio::async_write(stream, asio::buffer(answer.body.data() + sent, size),
                                   asio::use_awaitable);
    }
}

size_t bodyLength(const std::string& head)
{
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
Nothing takeReport(Stream& stream, const std::string& head, std::string& data)
{
    size_t length = bodyLength(head);
    if (length > kLongestReport) throw std::length_error("a report is too long");
    if (data.size() < length)
        co_await asio::async_read(stream, asio::dynamic_buffer(data),
                                  asio::transfer_exactly(length - data.size()), asio::use_awaitable);
    logs::info(printable(head.substr(0, head.find('\r')) + " " + data.substr(0, length)));
    data.erase(0, length);
    ResourceShelf::Answer taken; // GCC 12 frees a temporary in here wrongly
    co_await send(stream, taken);
}

Nothing talk(tcp::socket socket, asio::ssl::context& identity, ResourceShelf& shelf)
{
    Stream stream(std::move(socket), identity);
    stream.lowest_layer().set_option(tcp::no_delay(true));
    co_await stream.async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
    std::string data;
    while (true) {
        size_t end = co_await asio::async_read_until(stream, asio::dynamic_buffer(data, kLongestRequest),
                                                     "\r\n\r\n", asio::use_awaitable);
        std::string head = data.substr(0, end);
        data.erase(0, end);
        if (head.starts_with("POST ")) {
            co_await takeReport(stream, head, data);
            continue;
        }
        auto reply = answer(shelf, head);
        co_await send(stream, reply);
        if (reply.body.size() < reply.length) co_return; // the line breaks
    }
}

Nothing accept(tcp::acceptor& acceptor, asio::ssl::context& identity, ResourceShelf& shelf)
{
    asio::steady_timer pause(acceptor.get_executor());
    while (true) {
        asio::error_code error;
        tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(asio::use_awaitable, error));
        if (error) { // most likely out of descriptors, until a connection ends
            pause.expires_after(std::chrono::milliseconds(100));
            co_await pause.async_wait(asio::use_awaitable);
            continue;
        }
        // A client that leaves or sends nonsense ends its own line alone.
        asio::co_spawn(acceptor.get_executor(), talk(std::move(socket), identity, shelf),
                       [](std::exception_ptr) {});
    }
}

} // namespace

struct ResourceServer::Running {
    asio::io_context network;
    asio::ssl::context identity;
    tcp::acceptor acceptor;

    Running(const Certificates& certificates, int port)
        : identity(makeIdentity(certificates)),
          acceptor(network, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)})
    {
    }
};

ResourceServer::ResourceServer(ResourceShelf& shelf, const Certificates& certificates, int port)
    : running_(std::make_unique<Running>(certificates, port))
{
    asio::co_spawn(running_->network, accept(running_->acceptor, running_->identity, shelf), asio::detached);
}

ResourceServer::~ResourceServer() = default;

int ResourceServer::port() const
{
    return running_->acceptor.local_endpoint().port();
}

void ResourceServer::run()
{
    running_->network.run();
}

void ResourceServer::stop()
{
    running_->network.stop();
}
