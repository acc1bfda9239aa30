/*
 * Implements a Line with asio and TLS. A Connection resolves the host, connects, shakes hands and
 * then keeps reading, where the handler of one step starts the next. Handlers run only inside
 * serve, which poll and write call on the caller's thread, so the fields need no locks. A TlsLine
 * shares its Connection with the pending handlers and closes it when it is destroyed.
 */
#include "platform/TlsLine.h"

#include "engine/core/Log.h"
#include "engine/io/Authorities.h"

#include <asio.hpp>
#include <asio/ssl.hpp>

#include <array>
#include <chrono>
#include <optional>

namespace {

using asio::ip::tcp;
using Error = asio::error_code;

/// Outlives every line: ending it would wait for a name server that is slow to answer.
asio::io_context& network()
{
    static asio::io_context context;
    return context;
}

asio::ssl::context makeTrust()
{
    asio::ssl::context trust(asio::ssl::context::tls_client);
    SSL_CTX_set_min_proto_version(trust.native_handle(), TLS1_2_VERSION);
    // OpenSSL's default for a client is to go on even when the certificate does not verify.
    trust.set_verify_mode(asio::ssl::verify_peer);
    // The set1 call takes a reference of its own, so freeing this context does not take the store
    // from its other users.
    SSL_CTX_set1_cert_store(trust.native_handle(), Authorities::store());
    return trust;
}

/// Lives as long as the network has something to do for it, which may be longer than its line.
class Connection : public std::enable_shared_from_this<Connection> {
    /// A step that follows when the one before went well.
    template <class... Results>
    auto then(void (Connection::*step)(Results...))
    {
        // The captured pointer keeps the Connection alive until the handler has run, even if its
        // TlsLine is gone by then.
        return [self = shared_from_this(), step](const Error& error, const Results&... results) {
            // Closing cancels pending operations, but their handlers still run, with an error.
            // Returning here keeps that error from replacing the first fault.
            if (self->state_ == Line::State::Closed) return;
            if (!error) return ((*self).*step)(results...);
            self->fault = error.message();
            self->close();
        };
    }

public:
    Connection(const std::string& host, int port)
        : trust_(makeTrust()), socket_(network(), trust_), resolver_(network()), host_(host), port_(port)
    {
    }

    void open()
    {
        // What SSL_set_tlsext_host_name does, without a C cast.
        SSL_ctrl(socket_.native_handle(), SSL_CTRL_SET_TLSEXT_HOSTNAME, TLSEXT_NAMETYPE_host_name,
                 const_cast<char*>(host_.c_str()));
        // A valid chain shows only that a trusted authority signed the certificate; this check
        // ties it to the host.
        socket_.set_verify_callback(asio::ssl::host_name_verification(host_));
        resolver_.async_resolve(host_, std::to_string(port_), then(&Connection::onFound));
    }

    void write(const std::string& bytes)
    {
        waiting_ += bytes;
        // A stream takes one async_write at a time. Bytes that come during a write, or before the
        // line is open, gather in waiting_ until onSent or onOpen sends them together.
        if (state_ == Line::State::Open && sending_.empty()) sendWaiting();
    }

    void close()
    {
        Error ignored;
        state_ = Line::State::Closed;
        resolver_.cancel();
        socket_.lowest_layer().close(ignored);
    }

    Line::State state() const { return state_; }
    std::string received;
    std::string fault;

private:
    void onFound(tcp::resolver::results_type places)
    {
        asio::async_connect(socket_.lowest_layer(), places, then(&Connection::onConnected));
    }

    void onConnected(tcp::endpoint)
    {
        Error ignored;
        // Turns off Nagle's algorithm, so that small messages are not held back. The line works
        // without it too, so an error is ignored.
        socket_.lowest_layer().set_option(tcp::no_delay(true), ignored);
        socket_.async_handshake(asio::ssl::stream_base::client, then(&Connection::onOpen));
    }

    void onOpen()
    {
        state_ = Line::State::Open;
        receive();
        if (!waiting_.empty()) sendWaiting();
    }

    void receive() { socket_.async_read_some(asio::buffer(buffer_), then(&Connection::onReceived)); }

    void onReceived(size_t count)
    {
        received.append(buffer_.data(), count);
        receive();
    }

    void sendWaiting()
    {
        // asio::buffer refers to the string without copying it, so sending_ must stay untouched
        // until onSent.
        sending_ = std::exchange(waiting_, {});
        asio::async_write(socket_, asio::buffer(sending_), then(&Connection::onSent));
    }

    void onSent(size_t)
    {
        sending_.clear();
        if (!waiting_.empty()) sendWaiting();
    }

    // Has to be declared before socket_, which is built from it.
    asio::ssl::context trust_;
    asio::ssl::stream<tcp::socket> socket_;
    tcp::resolver resolver_;
    std::string host_;
    int port_;
    Line::State state_ = Line::State::Opening;
    std::array<char, 16384> buffer_;
    std::string waiting_, sending_;
};

class TlsLine : public Line {
public:
    TlsLine(const std::string& host, int port) : connection_(std::make_shared<Connection>(host, port))
    {
        // Not done in the constructor of Connection, because shared_from_this works only once the
        // shared_ptr exists.
        connection_->open();
    }
    ~TlsLine() override { connection_->close(); }

    State poll(std::string& received) override
    {
        serve();
        received += std::exchange(connection_->received, {});
        return connection_->state();
    }
    void write(const std::string& bytes) override
    {
        connection_->write(bytes);
        serve();
    }
    std::string fault() const override { return connection_->fault; }

private:
    /// To connect takes some answers of the server. One that is near gives them all within a frame.
    void serve()
    {
        auto end = std::chrono::steady_clock::now() + kPatience;
        // A context that ran out of work counts as stopped, and would run nothing more without
        // this.
        network().restart();
        // The context is shared, so this also runs handlers of other lines, including closed ones
        // that are waiting to be released.
        network().poll();
        // Only an opening line waits, for at most 3 ms a call. A result of 0 means that the time
        // is up or that no work is left.
        while (connection_->state() == State::Opening && network().run_one_until(end) > 0) {
        }
    }

    static constexpr std::chrono::milliseconds kPatience{3};
    std::shared_ptr<Connection> connection_;
};

} // namespace

std::unique_ptr<Line> openTlsLine(const std::string& host, int port)
{
    return std::make_unique<TlsLine>(host, port);
}
