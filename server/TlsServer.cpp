/*
 * Accepts connections on the loopback address, gives each a TLS handshake and passes its messages
 * to the game server. Door runs the accept loop and makes a Visitor for each client it lets in;
 * the visitor then circles through receive, read and answer, while replies wait in a queue of
 * their own. All handlers run inside serve, on the thread that calls it, so the shared state has
 * no locks.
 */
#include "server/TlsServer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "platform/Messages.h"
#include "server/Identity.h"
#include "server/Lines.h"

#include <asio.hpp>

#include <array>
#include <chrono>
#include <list>
#include <utility>

#include <unistd.h>

namespace {

using asio::ip::tcp;
using Error = asio::error_code;

constexpr size_t kLongestMessage = 64 << 10;        // bytes, from a client
constexpr size_t kMostUnsent = 2 * Messages::kMost; // bytes that wait for a client to read them
constexpr double kLongestHandshake = 10;            // seconds
constexpr int kMostInTurn = 4;                      // messages of a client, before others get their turn

/// Whether the client belongs to the user whose accounts these are. Others reach the port too, and the names
/// of accounts are no secrets. Only the system's table of sockets tells.
bool isOwn(const tcp::socket& socket)
{
    Error gone;
    auto word = [](const tcp::endpoint& end) {
        return format("%08X:%04X", htonl(end.address().to_v4().to_uint()), end.port());
    };
    // The client's row has the client's end first and the server's second. The accepted socket has
    // a row too, with the two the other way round, so this order picks the client's.
    std::string ends = word(socket.remote_endpoint(gone)) + " " + word(socket.local_endpoint(gone));
    std::string table = Files::readPath("/proc/net/tcp").value_or("");
    if (table.empty()) return true;
    size_t row = table.find(ends);
    unsigned user = 0;
    // Four columns after the addresses are skipped to get to the user id. Skipped ones do not
    // count in sscanf's result, so 1 means that the id was read. A client without a row is not let
    // in.
    return row != table.npos &&
           sscanf(table.c_str() + row + ends.size(), " %*s %*s %*s %*s %u", &user) == 1 && user == getuid();
}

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
        // The handler's shared pointer keeps the visitor alive. The game server's callback gets a
        // weak one, because the visitor holds the guest, and a strong pointer back could keep both
        // alive for good.
        socket_.async_handshake(asio::ssl::stream_base::server, [self =
                                                                     shared_from_this()](const Error& error) {
            if (error) return self->close();
            self->guest_ =
                self->server_.enter([visitor = self->weak_from_this()](auto command, const Value& fields) {
                    if (auto present = visitor.lock()) present->send(command, fields);
                });
            self->receive();
        });
    }

    void close()
    {
        // May be called more than once: closing makes pending operations end with an error, and
        // their handlers call it again. `sending_` is left alone, since a write under way may
        // still point into its front. Without a guest, answer and send do nothing more.
        Error ignored;
        socket_.lowest_layer().close(ignored);
        guest_.reset();
    }

    bool isGone() const
    {
        // Until the handshake is done there is no guest, and only the time since arrival counts: a
        // client that came at 100 is gone after 110.
        return guest_ ? server_.isGone(*guest_) : Clock::now() - arrived_ > kLongestHandshake;
    }
    /// Players stand above those who have not logged in. Of the latter the first to arrive stands lowest, of
    /// players the one who has been silent for longest.
    std::pair<bool, double> standing() const
    {
        // Pairs compare by their first part, and false is below true: {false, 50} < {false, 60} <
        // {true, 10}. A kicked guest ranks with those who have not logged in.
        bool isPlaying = guest_ && guest_->player && !guest_->isKicked;
        return {isPlaying, isPlaying ? guest_->heard : arrived_};
    }

private:
    void receive()
    {
        // Only one read is ever under way, and it starts when no whole message is left in the
        // reader. So `buffer_` is not overwritten while in use, and a hasty client has to wait.
        socket_.async_read_some(asio::buffer(buffer_),
                                [self = shared_from_this()](const Error& error, size_t count) {
                                    error ? self->close() : self->read({self->buffer_.data(), count});
                                });
    }

    void read(std::string_view bytes)
    {
        reader_.add(bytes);
        answer();
    }

    void answer()
    {
        for (int i = 0; i < kMostInTurn; ++i) {
            // This copy keeps the guest alive during the call below, where a reply may close the
            // connection and reset `guest_`.
            auto guest = guest_;
            if (!guest) return; // a reply has closed the connection
            auto message = reader_.next();
            // Without a fault the message is merely incomplete, and more bytes are read.
            if (!message) return reader_.fault().empty() ? receive() : dismiss(reader_.fault());
            server_.receive(*guest, *message);
        }
        // Goes to the back of the queue, behind other clients' handlers. Ten waiting messages are
        // taken as 4, 4 and 2, still in order, as no read starts in between.
        asio::post(socket_.get_executor(), [self = shared_from_this()] { self->answer(); });
    }

    void dismiss(const std::string& reason)
    {
        logs::warn("a client's connection is closed: " + reason);
        close();
    }

    void send(std::string_view command, const Value& fields)
    {
        if (!guest_) return;
        // A reply that cannot be written ends the connection.
        if (!errors::guard("reply", [&] { sending_.push_back(Messages::write(command, fields)); }))
            return close();
        unsent_ += sending_.back().size();
        if (unsent_ > kMostUnsent) return dismiss("it does not read its replies");
        // A size of 1 means that nothing was being written. Otherwise the handler in sendNext gets
        // to this message, as two writes on one stream must not overlap.
        if (sending_.size() == 1) sendNext();
    }

    void sendNext()
    {
        asio::async_write(socket_, asio::buffer(sending_.front()),
                          [self = shared_from_this()](const Error& error, size_t) {
                              if (error) return self->close();
                              // Bytes count as unsent until the whole message is written, so the
                              // one under way is included in the limit.
                              self->unsent_ -= self->sending_.front().size();
                              self->sending_.pop_front();
                              if (!self->sending_.empty()) self->sendNext();
                          });
    }

    asio::ssl::stream<tcp::socket> socket_;
    GameServer& server_;
    std::shared_ptr<Guest> guest_;
    Messages::Reader reader_{kLongestMessage};
    std::array<char, 16384> buffer_;
    // A list, because its strings stay in place when more are added, and the write under way
    // points into the first.
    std::list<std::string> sending_;
    size_t unsent_ = 0;
    double arrived_ = Clock::now();
};

} // namespace

struct TlsServer::Door {
    GameServer& server;
    asio::ssl::context identity;
    // Declared before the acceptor, the timer and the visitors, and so destroyed after them, since
    // they use it.
    asio::io_context network;
    tcp::acceptor acceptor;
    asio::steady_timer pause{network};
    Lines<Visitor> visitors;

    Door(GameServer& owner, const Certificates& certificates, int port)
        : server(owner), identity(makeIdentity(certificates)),
          acceptor(network, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)})
    {
        accept();
    }

    void accept()
    {
        acceptor.async_accept([this](const Error& error, tcp::socket socket) {
            if (error) { // most likely out of descriptors, until a connection ends
                // Trying again at once would most likely fail again and keep the thread busy.
                pause.expires_after(std::chrono::milliseconds(100));
                return pause.async_wait([this](const Error&) { accept(); });
            }
            // A socket that is turned away is closed when this handler ends and destroys it.
            if (isOwn(socket)) {
                auto visitor = std::make_shared<Visitor>(std::move(socket), identity, server);
                visitors.add(visitor);
                visitor->welcome();
            }
            accept();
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
    // A network that has run out of work or was stopped returns at once from the next run unless
    // it is restarted.
    door_->network.restart();
    if (seconds > 0)
        door_->network.run_for(
            std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::duration<double>(seconds)));
    else
        door_->network.poll();
    // Done after the handlers, so no visitor is in the middle of one.
    door_->visitors.closeGone();
}
