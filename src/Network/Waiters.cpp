/*
 * Holds waiters weakly, since the ticket's holder owns them, and takes `ended` out before calling
 * it, so it runs at most once. A reply is handled in two steps, onReply marking and endAnswered
 * ending. A waiter that the reply's handlers add in between is unmarked and waits for the next
 * reply.
 */
#include "src/Network/Waiters.h"

#include "engine/core/Log.h"
#include "engine/core/Scheduler.h"

#include <utility>

Waiters::Ticket Waiters::add(std::string_view command, bool isKept, double seconds, Ended ended)
{
    auto waiter = std::make_shared<Waiter>(Waiter{std::string(command), isKept, std::move(ended)});
    waiters_.push_back(waiter);
    if (!isKept)
        Scheduler::shared().after(seconds, [weak = std::weak_ptr(waiter)] {
            auto late = weak.lock();
            // The emptied waiter stays listed until the next call of end sweeps it out.
            if (late && late->ended) std::exchange(late->ended, nullptr)(true);
        });
    return waiter;
}

void Waiters::onReply(std::string_view command)
{
    for (const auto& weak : waiters_)
        if (Ticket waiter = weak.lock()) waiter->isAnswered |= waiter->command == command;
}

void Waiters::endAnswered()
{
    end(false, [](const Waiter& waiter) { return waiter.isAnswered; });
}

void Waiters::onLineLost(std::string_view kept)
{
    end(true, [kept](const Waiter& waiter) { return !waiter.isKept || waiter.command != kept; });
}

void Waiters::onLogin()
{
    // Passes false although no reply came, so false alone does not prove an answer.
    end(false, [](const Waiter&) { return true; });
}

void Waiters::end(bool isMissing, const std::function<bool(const Waiter&)>& isOver)
{
    std::vector<Ticket> over; // whoever hears of its end may wait anew
    std::erase_if(waiters_, [&](const auto& weak) {
        Ticket waiter = weak.lock();
        bool isOut = !waiter || !waiter->ended || isOver(*waiter);
        if (waiter && isOut) over.push_back(waiter);
        return isOut;
    });
    for (const Ticket& waiter : over)
        if (auto ended = std::exchange(waiter->ended, nullptr))
            errors::guard(waiter->command.c_str(), [&] { ended(isMissing); });
}
