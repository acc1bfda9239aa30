#include "server/TlsServer.h"

#include "engine/core/Log.h"
#include "platform/Messages.h"
#include "server/Identity.h"

#include <asio.hpp>

#include <array>
#include <chrono>
#include <list>

namespace {

using asio::ip::tcp;
using Error = asio::error_code;

/// One client. It lives as long as something is under way for it.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, asio::ssl::context& identity, GameServer& server)
        : socket_(std::move(socket), identity), server_(server)
    {
    }

    void welcome()
    {
        Error ignored;
        socket_.lowest_layer().set_option(tcp::no_delay(true), ignored);
        socket_.async_handshake(asio::ssl::stream_base::server, [self =
                                                                     shared_from_this()](const Error& error) {
            if (error) return self->close();
            self->guest_ =
                self->server_.enter([visitor = self->weak_from_this()](auto command, const Value& fields) {
                    if (auto present = visitor.lock()) present->send(Messages::write(command, fields));
                });
            self->receive();
        });
    }

    void close()
    {
        Error ignored;
        socket_.lowest_layer().close(ignored);
        guest_.reset();
    }

    bool isGone() const { return guest_ && server_.isGone(*guest_); }

private:
    void receive()
    {
        socket_.async_read_some(asio::buffer(buffer_),
                                [self = shared_from_this()](const Error& error, size_t count) {
                                    if (error) return self->close();
                                    self->reader_.add({self->buffer_.data(), count});
                                    while (auto message = self->reader_.next())
                                        self->server_.receive(*self->guest_, *message);
                                    if (self->reader_.fault().empty()) return self->receive();
                                    logs::warn("a client is not understood: " + self->reader_.fault());
                                    self->close();
                                });
    }

    void send(std::string bytes)
    {
        sending_.push_back(std::move(bytes));
        if (sending_.size() == 1) sendNext();
    }

    void sendNext()
    {
        asio::async_write(socket_, asio::buffer(sending_.front()),
                          [self = shared_from_this()](const Error& error, size_t) {
                              if (error) return self->close();
                              self->sending_.pop_front();
                              if (!self->sending_.empty()) self->sendNext();
                          });
    }

    asio::ssl::stream<tcp::socket> socket_;
    GameServer& server_;
    std::shared_ptr<Guest> guest_;
    Messages::Reader reader_;
    std::array<char, 16384> buffer_;
    std::list<std::string> sending_;
};

} // namespace

struct TlsServer::Door {
    GameServer& server;
    asio::ssl::context identity;
    asio::io_context network;
    tcp::acceptor acceptor;
    std::list<std::weak_ptr<Visitor>> visitors;

    Door(GameServer& owner, const Certificates& certificates, int port)
        : server(owner), identity(makeIdentity(certificates)),
          acceptor(network, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)})
    {
        accept();
    }

    void accept()
    {
        acceptor.async_accept([this](const Error& error, tcp::socket socket) {
            if (!error) {
                auto visitor = std::make_shared<Visitor>(std::move(socket), identity, server);
                visitors.push_back(visitor);
                visitor->welcome();
            }
            accept();
        });
    }

    void closeSilent()
    {
        visitors.remove_if([](const auto& weak) {
            auto visitor = weak.lock();
            if (visitor && visitor->isGone()) visitor->close();
            return !visitor;
        });
    }
};

TlsServer::TlsServer(GameServer& server, const Certificates& certificates, int port)
    : door_(std::make_unique<Door>(server, certificates, port))
{
}

TlsServer::~TlsServer() = default;

int TlsServer::port() const
{
    return door_->acceptor.local_endpoint().port();
}

void TlsServer::serve(double seconds)
{
    door_->network.restart();
    if (seconds > 0)
        door_->network.run_for(
            std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::duration<double>(seconds)));
    else
        door_->network.poll();
    door_->closeSilent();
}
