#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// Those who wait for the reply to a request, and what ends their waiting when no reply does.
class Waiters {
public:
    struct Waiter {
        std::string command;
        bool isKept; // sent again after a reconnect: neither time nor a lost line end it
        std::function<void()> ended;
    };
    /// Who lets go of it waits no more.
    using Ticket = std::shared_ptr<Waiter>;

    Ticket add(std::string_view command, bool isKept, double seconds, std::function<void()> ended);
    /// After the reply's handlers ran.
    void onReply(std::string_view command);
    /// Of the kept ones, only the message that goes out again is still waited for.
    void onLineLost(std::string_view kept);
    void onLogin();

private:
    void end(const std::function<bool(const Waiter&)>& isOver);

    std::vector<std::weak_ptr<Waiter>> waiters_;
};
