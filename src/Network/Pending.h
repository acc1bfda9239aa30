#pragma once

#include "src/Common/Once.h"
#include "src/Network/Socket.h"
#include "src/Ports/Balance.h"

#include <utility>

/// What a Pending does when no reply comes, in time or before the connection is lost.
enum class Unanswered {
    AwaitState, // the server may have done what was asked: it ends once the player has what the server says
    AskAgain,   // for what only reads: it is sent once more, as soon as the server answers again
    EndAtOnce,
};

/// A request to the server that waits for its reply, one at a time. Whatever happens, it ends:
///
///     void requestDraw(Once<bool> done)
///     {
///         if (!draw_.waiting()) draw_.send("raffle_draw", {{"id", 7}}, std::move(done));
///     }
///     void onDraw(const Value& reply) { draw_.finish(reply["prize"].exists()); }
///
/// The callback is dropped when the reply's handlers have run without finishing it (the server refused), when
/// a new login begins, and without a reply as `Unanswered` says: give it a `dropped` handler that draws the
/// screen from the stored state and unblocks it. A kept request is sent again until its reply comes or a new
/// login begins.
template <class... Args>
class Pending {
public:
    static constexpr double kPatience = 10; // seconds

    explicit Pending(Unanswered unanswered = Unanswered::AwaitState) : unanswered_(unanswered) {}
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;

    void send(std::string_view command, const Value& fields = Value::table(), Once<Args...> done = {},
              double seconds = kPatience)
    {
        take();
        done_ = std::move(done);
        auto ask = [this, command = std::string(command), fields, seconds] {
            wait(command, false, seconds);
            Socket::getInstance().send(command, fields);
        };
        if (unanswered_ == Unanswered::AskAgain) again_ = ask;
        ask();
    }
    void sendKept(std::string_view command, const Value& fields = Value::table(), Once<Args...> done = {})
    {
        take();
        done_ = std::move(done);
        wait(command, true, 0);
        Socket::getInstance().send(command, fields, true);
    }

    /// False once the reply is missing: the state that is awaited then is newer than what was sent.
    bool waiting() const { return ticket_ && ticket_->ended; }
    void finish(Args... args) { take()(std::forward<Args>(args)...); }
    /// Stops waiting and returns the callback, for the caller to call later or drop.
    Once<Args...> take()
    {
        ticket_.reset();
        again_ = nullptr;
        return std::exchange(done_, {});
    }

private:
    void wait(std::string_view command, bool isKept, double seconds)
    {
        ticket_ = Socket::getInstance().await(command, isKept, seconds, [this, isKept](bool isMissing) {
            isMissing && !isKept && unanswered_ != Unanswered::EndAtOnce ? awaitState() : void(take());
        });
    }
    /// Whoever takes the callback meanwhile, or sends anew, ends this.
    void awaitState()
    {
        auto end = [this, missed = std::weak_ptr(ticket_)](bool mayAsk) {
            if (missed.expired()) return;
            auto again = std::exchange(again_, nullptr);
            if (mayAsk && again) return again();
            take();
        };
        Ports::Balance::awaitState({[end] { end(true); }, [end] { end(false); }});
    }

    const Unanswered unanswered_;
    Waiters::Ticket ticket_;
    Once<Args...> done_;
    std::function<void()> again_;
};
