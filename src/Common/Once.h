#pragma once

#include "engine/core/Scheduler.h"
#include "engine/core/Value.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

/// A callback that ends exactly once: it is called, cancelled, or dropped when its last copy is destroyed.
/// Copies share the same callback.
///
///     void open(Once<bool> closed);
///     open([](bool bought) { ... });
///     open({[](bool bought) { ... }, [] { /* it was dropped: nobody will ever call */ }});
template <class... Args>
class Once {
public:
    /// An empty callback; calling it does nothing.
    Once() = default;
    /// `dropped` runs in the next frame when the last copy is destroyed without a call.
    template <std::invocable<Args...> Call>
    requires(!std::same_as<Call, Once>) Once(Call call, std::function<void()> dropped = {})
        : waiting_(std::make_shared<Waiting>())
    {
        waiting_->call = std::move(call);
        waiting_->dropped = std::move(dropped);
    }

    /// Only the first call counts.
    void operator()(Args... args) const
    {
        auto [call, dropped] = take();
        if (call) call(std::forward<Args>(args)...);
    }
    void cancel() const { take(); }
    /// Gives up the callback without calling it: `dropped` runs in the next frame.
    void drop() const
    {
        auto [call, dropped] = take();
        if (dropped) Scheduler::shared().after(0, std::move(dropped));
    }
    /// Neither called nor cancelled yet.
    bool waiting() const { return waiting_ && waiting_->call; }

private:
    struct Waiting {
        std::function<void(Args...)> call;
        std::function<void()> dropped;

        ~Waiting()
        {
            if (call && dropped) Scheduler::shared().after(0, std::move(dropped));
        }
    };
    // Empties the state before anything is called or freed, since both may re-enter.
    std::pair<std::function<void(Args...)>, std::function<void()>> take() const
    {
        if (!waiting_) return {};
        return {std::exchange(waiting_->call, nullptr), std::exchange(waiting_->dropped, nullptr)};
    }

    std::shared_ptr<Waiting> waiting_;
};

/// Wraps the callback as a Value, to pass it in a table: `{{"callback", callable(done)}}`.
inline Value callable(const Once<>& done)
{
    return Value::function([done](const Value&) {
        done();
        return Value();
    });
}
