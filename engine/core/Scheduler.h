#pragma once

#include <cstdint>
#include <functional>
#include <vector>

/// Timers of the frame loop. What belongs to a node is an action of the node instead (Actions.h).
class Scheduler {
public:
    using Id = uint64_t; // 0 is never used

    static Scheduler& shared();

    /// Calls once, at the earliest in the next frame.
    Id after(double seconds, std::function<void()> call);
    /// Calls every so many seconds until cancelled; 0 means every frame.
    Id every(double seconds, std::function<void()> call);
    /// May be called from inside the timer's own callback.
    void cancel(Id id);
    bool isPending(Id id) const;

    /// One frame: everything due runs, each at most once.
    void update(double seconds);
    void clear();

private:
    struct Timer {
        Id id;
        double left;
        double interval; // below 0: once
        std::function<void()> call;
    };
    Id add(double first, double interval, std::function<void()> call);
    const Timer* find(Id id) const;

    std::vector<Timer> timers_; // ids ascend
    Id last_ = 0;
};
