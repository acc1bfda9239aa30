#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// The requests that wait for a reply. Ends them on reply, timeout, lost connection or new login.
class Waiters {
public:
    /// `isMissing` when no reply came, and the server may have done what was asked all the same.
    using Ended = std::function<void(bool isMissing)>;
    struct Waiter {
        std::string command;
        bool isKept; // sent again after a reconnect: survives timeouts and a lost connection
        Ended ended;
        bool isAnswered = false;
    };
    /// Destroying the ticket cancels the wait.
    using Ticket = std::shared_ptr<Waiter>;

    Ticket add(std::string_view command, bool isKept, double seconds, Ended ended);
    /// Called before the reply's handlers run, which may send the command anew.
    void onReply(std::string_view command);
    /// Called after them: ends the waiters that the reply was for.
    void endAnswered();
    /// Ends all waiters except the kept ones of the command that is sent again.
    void onLineLost(std::string_view kept);
    void onLogin();

private:
    void end(bool isMissing, const std::function<bool(const Waiter&)>& isOver);

    std::vector<std::weak_ptr<Waiter>> waiters_;
};
