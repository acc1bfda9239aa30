#pragma once

#include "src/Common/Once.h"
#include "src/Network/Socket.h"

#include <utility>

/// A request to the server that waits for its reply, one at a time. Whatever happens, it ends:
///
///     void requestDraw(Once<bool> done)
///     {
///         if (!draw_.waiting()) draw_.send("raffle_draw", {{"id", 7}}, std::move(done));
///     }
///     void onDraw(const Value& reply) { draw_.finish(reply["prize"].exists()); }
///
/// The callback is dropped when the reply's handlers have run without finishing it (the server refused), on
/// timeout, when the connection is lost, or when a new login begins: give it a `dropped` handler that
/// unblocks the screen. A kept request is sent again until its reply comes or a new login begins.
template <class... Args>
class Pending {
public:
    static constexpr double kPatience = 10; // seconds

    Pending() = default;
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;

    void send(std::string_view command, const Value& fields = Value::table(), Once<Args...> done = {},
              double seconds = kPatience)
    {
        wait(command, false, std::move(done), seconds);
        Socket::getInstance().send(command, fields);
    }
    void sendKept(std::string_view command, const Value& fields = Value::table(), Once<Args...> done = {})
    {
        wait(command, true, std::move(done), 0);
        Socket::getInstance().send(command, fields, true);
    }

    bool waiting() const { return ticket_ && ticket_->ended; }
    void finish(Args... args) { take()(std::forward<Args>(args)...); }
    /// Stops waiting and returns the callback, for the caller to call later or drop.
    Once<Args...> take()
    {
        ticket_.reset();
        return std::exchange(done_, {});
    }

private:
    void wait(std::string_view command, bool isKept, Once<Args...> done, double seconds)
    {
        take();
        done_ = std::move(done);
        ticket_ = Socket::getInstance().await(command, isKept, seconds, [this] { take(); });
    }

    Waiters::Ticket ticket_;
    Once<Args...> done_;
};
