#include "engine/core/Scheduler.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <utility>

Scheduler& Scheduler::shared()
{
    static Scheduler scheduler;
    return scheduler;
}

Scheduler::Id Scheduler::add(double first, double interval, std::function<void()> call)
{
    timers_.push_back({++last_, first, interval, std::move(call)});
    return last_;
}

Scheduler::Id Scheduler::after(double seconds, std::function<void()> call)
{
    return add(seconds, -1, std::move(call));
}

Scheduler::Id Scheduler::every(double seconds, std::function<void()> call)
{
    return add(seconds, std::max(0.0, seconds), std::move(call));
}

const Scheduler::Timer* Scheduler::find(Id id) const
{
    auto place = std::lower_bound(timers_.begin(), timers_.end(), id,
                                  [](const Timer& timer, Id wanted) { return timer.id < wanted; });
    return place != timers_.end() && place->id == id ? &*place : nullptr;
}

bool Scheduler::isPending(Id id) const
{
    const Timer* timer = find(id);
    return timer && timer->call;
}

void Scheduler::cancel(Id id)
{
    // Freed last: what the call holds may add timers when it goes.
    if (Timer* timer = const_cast<Timer*>(find(id))) auto freed = std::exchange(timer->call, nullptr);
}

void Scheduler::clear()
{
    while (!timers_.empty()) auto freed = std::exchange(timers_, {});
}

void Scheduler::update(double seconds)
{
    size_t count = timers_.size(); // what is added now waits for the next frame
    for (size_t i = 0; i < count && i < timers_.size(); ++i) {
        Timer& timer = timers_[i];
        if (!timer.call || (timer.left -= seconds) > 1e-9) continue;
        if (timer.interval < 0) {
            auto call = std::move(timer.call); // gone before it runs, so that it may add itself again
            timer.call = nullptr;
            errors::guard("timer", call);
            continue;
        }
        timer.left = std::max(timer.left + timer.interval, 0.0);
        auto call = timer.call; // the vector may move, and the timer may cancel itself
        errors::guard("timer", call);
    }
    std::erase_if(timers_, [](const Timer& timer) { return !timer.call; });
}
