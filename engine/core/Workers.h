#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// Threads for slow work that touches neither nodes nor Values: decoding, unpacking, digests.
class Workers {
public:
    static Workers& shared();
    ~Workers();

    /// Runs `job` in a thread, then `done` in the frame loop. Results arrive in the order of their jobs, so
    /// that runs repeat.
    void run(std::function<void()> job, std::function<void()> done);
    /// Runs `done` in the next frame, without a job.
    void finish(std::function<void()> done);

    /// Called by the frame loop. With `wait`, all jobs that were begun end first: so frames of virtual time
    /// never depend on how fast the machine is.
    void deliver(bool wait);
    /// Results take at least so long, in the game's time: for runs that shall see what a slow machine shows.
    void slowDown(double seconds) { slowness_ = seconds; }
    bool isIdle() const { return results_.empty(); }
    /// Blocks until there is a result to deliver, or the time is up.
    void waitFor(double seconds);
    /// Drops all jobs and their callbacks. Running jobs finish first, so none writes into a later run.
    void clear();

private:
    struct Job {
        std::function<void()> work;
        std::function<void()> done;
        bool ended = false;
        double due = 0;
        std::string error;
    };
    Workers();
    void serve();

    std::vector<std::thread> threads_;
    std::mutex mutex_;
    std::condition_variable wake_, ended_;
    std::deque<std::shared_ptr<Job>> waiting_; // jobs that no thread has taken yet
    std::deque<std::shared_ptr<Job>> results_; // in order of submission; only the frame loop touches it
    bool closing_ = false;
    double slowness_ = 0;
};
