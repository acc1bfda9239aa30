/*
 * Runs slow jobs in three threads and hands their results to the frame loop in order of
 * submission. run() puts one Job into both results_ and waiting_; serve() takes it from waiting_
 * and works, and deliver() later takes it from the front of results_. The mutex guards waiting_,
 * closing_ and the ended marks, while results_ stays with the frame loop.
 */
#include "engine/core/Workers.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <chrono>

Workers& Workers::shared()
{
    static Workers workers;
    return workers;
}

Workers::Workers()
{
    for (int i = 0; i < 3; ++i) threads_.emplace_back([this] { serve(); });
}

Workers::~Workers()
{
    {
        std::lock_guard lock(mutex_);
        closing_ = true;
        waiting_.clear();
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

void Workers::run(std::function<void()> work, std::function<void()> done)
{
    auto job = std::make_shared<Job>(Job{std::move(work), std::move(done)});
    // A due of 0 means no delay. With a slowness of 0.5 at time 10, the result is held until 10.5,
    // and so are the results behind it.
    if (slowness_ > 0) job->due = Clock::now() + slowness_;
    results_.push_back(job);
    {
        std::lock_guard lock(mutex_);
        waiting_.push_back(job);
    }
    wake_.notify_one();
}

void Workers::finish(std::function<void()> done)
{
    results_.push_back(std::make_shared<Job>(Job{nullptr, std::move(done), true}));
}

void Workers::serve()
{
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [this] { return closing_ || !waiting_.empty(); });
        if (closing_) return;
        auto job = waiting_.front();
        waiting_.pop_front();
        lock.unlock();
        try {
            job->work();
        } catch (const std::exception& error) { // told in the frame loop, where the error hook lives
            job->error = error.what();
        }
        lock.lock();
        job->ended = true;
        ended_.notify_all();
    }
}

void Workers::deliver(bool wait)
{
    // Counted beforehand, so jobs that callbacks add wait for the next call. A callback may also
    // clear the queue, hence the second test.
    for (size_t count = results_.size(); count > 0 && !results_.empty(); --count) {
        auto job = results_.front();
        if (job->due > 0 && Clock::now() < job->due) return;
        {
            std::unique_lock lock(mutex_);
            if (wait) ended_.wait(lock, [&] { return job->ended; });
            if (!job->ended) return;
        }
        results_.pop_front();
        if (!job->error.empty()) errors::report(job->error, "worker");
        // This runs even when the work threw, after the error has been reported.
        if (job->done) errors::guard("worker result", job->done);
    }
}

void Workers::waitFor(double seconds)
{
    if (results_.empty()) return;
    std::unique_lock lock(mutex_);
    ended_.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return results_.front()->ended; });
}

void Workers::clear()
{
    std::deque<std::shared_ptr<Job>> dropped;
    dropped.swap(results_);
    std::unique_lock lock(mutex_);
    // No thread will take these any more, so without the mark the wait below would never end.
    for (auto& job : waiting_) job->ended = true;
    waiting_.clear();
    ended_.wait(lock, [&] {
        return std::all_of(dropped.begin(), dropped.end(), [](auto& job) { return job->ended; });
    });
    lock.unlock(); // before the callbacks go: whoever they hold may begin a job in turn
}
