/*
 * Answers HTTP requests on a loopback port, plain or over TLS, from one background thread that
 * runs an asio io_context. An accept loop starts one coroutine for each connection; that coroutine
 * reads request after request and picks the reply by the path. Callers on other threads read the
 * address and an atomic count of connections. The destructor stops the loop and joins the thread
 * before the state they share goes away.
 */
#include "tests/engine/TestServer.h"

#include "engine/core/Text.h"

#include <asio.hpp>
#include <asio/ssl.hpp>

#include <atomic>
#include <thread>

using asio::ip::tcp;

namespace {

// Content-Length is taken from the body. Extra headers must come as whole lines that end in
// "\r\n", since the blank line follows them directly.
std::string response(int status, std::string_view body, const std::string& more = "")
{
    return format("HTTP/1.1 %d -\r\nContent-Length: %zu\r\n%s\r\n", status, body.size(), more.c_str()) +
           std::string(body);
}

// The name must match in its case and stand at the beginning of a line. For "\r\nColour: red" the
// value begins 6 + 4 characters on, the 4 being the line break, the colon and the space. A missing
// header gives "".
std::string header(const std::string& head, const std::string& name)
{
    size_t begin = head.find("\r\n" + name + ": ");
    if (begin == head.npos) return "";
    begin += name.size() + 4;
    return head.substr(begin, head.find("\r\n", begin) - begin);
}

std::string answer(const std::string& path, const std::string& head, const std::string& body)
{
    if (path.starts_with("/text/")) return response(200, path);
    if (path.starts_with("/many/")) return response(200, std::string(std::stoul(path.substr(6)), 'x'));
    if (path.starts_with("/to/")) return response(302, "", "Location: " + path.substr(4) + "\r\n");
    if (path == "/echo") return response(200, header(head, "Colour") + " " + body);
    // The head promises 5000 bytes, but the whole reply, head included, is cut to 3000.
    if (path == "/broken") return response(200, std::string(5000, 'x')).substr(0, 3000);
    return response(404, "nothing here");
}

// Serves one connection until it breaks or a reply ends it. The shared pointer in the coroutine
// keeps the stream alive as long as that lasts; a read that fails when the client leaves throws
// and so ends the loop.
template <class Stream>
asio::awaitable<void> talk(std::shared_ptr<Stream> stream)
{
    std::string data;
    for (bool isOpen = true; isOpen;) {
        // The read may fetch more than the head. What follows the blank line stays in data as the
        // start of the body or the next request.
        size_t end = co_await asio::async_read_until(*stream, asio::dynamic_buffer(data), "\r\n\r\n",
                                                     asio::use_awaitable);
        std::string head = data.substr(0, end);
        data.erase(0, end);
        // Without the header atoi gets "" and gives 0, so the request has no body.
        size_t length = static_cast<size_t>(atoi(header(head, "Content-Length").c_str()));
        // Fetches just the rest: of 10 promised bytes with 4 already here, 6 are read.
        if (length > data.size())
            co_await asio::async_read(*stream, asio::dynamic_buffer(data),
                                      asio::transfer_exactly(length - data.size()), asio::use_awaitable);
        std::string path = split(head, ' ')[1];
        // No reply is written, yet the connection stays open and the loop waits for more.
        if (path == "/silent") continue;
        std::string reply = answer(path, head, data.substr(0, length));
        data.erase(0, length);
        co_await asio::async_write(*stream, asio::buffer(reply), asio::use_awaitable);
        // After "/broken" the coroutine ends and lets go of the stream, which closes the socket
        // before the promised bytes have come.
        isOpen = path != "/broken";
    }
}

} // namespace

// The acceptor is built from io and must stay declared after it, so that it is also destroyed
// before it.
struct TestServer::Running {
    asio::io_context io;
    asio::ssl::context tls{asio::ssl::context::tls_server};
    // Port 0 lets the system choose a free one, which address() reads back.
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
    // Counted on the server's thread and read from others, hence atomic.
    std::atomic<int> connections = 0;
    bool isSecure = false;
    std::thread thread;

    asio::awaitable<void> accept()
    {
        while (true) {
            tcp::socket socket = co_await acceptor.async_accept(asio::use_awaitable);
            socket.set_option(tcp::no_delay(true));
            ++connections;
            if (isSecure)
                asio::co_spawn(io, secure(std::move(socket)), asio::detached);
            else
                asio::co_spawn(io, talk(std::make_shared<tcp::socket>(std::move(socket))), asio::detached);
        }
    }
    asio::awaitable<void> secure(tcp::socket socket)
    {
        auto stream = std::make_shared<asio::ssl::stream<tcp::socket>>(std::move(socket), tls);
        co_await stream->async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
        co_await talk(stream);
    }
};

TestServer::TestServer(const std::string& certificate) : running_(std::make_unique<Running>())
{
    running_->isSecure = !certificate.empty();
    if (running_->isSecure) {
        running_->tls.use_certificate(asio::buffer(certificate), asio::ssl::context::pem);
        running_->tls.use_private_key(asio::buffer(certificate), asio::ssl::context::pem);
    }
    // The accept loop is queued before the thread starts, because run() returns at once when it
    // has no work. The TLS settings are complete by then too, so the thread reads them without a
    // lock.
    asio::co_spawn(running_->io, running_->accept(), asio::detached);
    running_->thread = std::thread([this] { running_->io.run(); });
}

TestServer::~TestServer()
{
    // The accept loop has no end of its own, so join() would wait forever without stop().
    running_->io.stop();
    running_->thread.join();
}

std::string TestServer::address() const
{
    return format("%s://127.0.0.1:%d", running_->isSecure ? "https" : "http",
                  running_->acceptor.local_endpoint().port());
}

int TestServer::connections() const
{
    return running_->connections;
}
