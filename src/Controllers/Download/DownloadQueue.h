#pragma once

#include "src/Common/MirtQueue.h"
#include "src/Controllers/Download/DownloadTypes.h"

#include <functional>
#include <memory>
#include <vector>

struct DownloadTask {
    DOWNLOAD_PRIORITY priority = DOWNLOAD_PRIORITY::NORMAL;
    int order = 1;
    Res res;
    int try_count = 0; // failed attempts
    DOWNLOAD_RES_STATE state = DOWNLOAD_RES_STATE::WAITING;
    bool isSilent = false; // nobody asked for it, so nobody is told when it fails
};

/// Decides which download starts next. A priority is served only while none above it waits, and while fewer
/// downloads run than its limit.
class DownloadQueue {
public:
    using Task = std::shared_ptr<DownloadTask>;
    struct PRIORITY_DATA {
        DOWNLOAD_PRIORITY priority = DOWNLOAD_PRIORITY::NORMAL;
        int order = 1; // within the priority
    };
    static PRIORITY_DATA defaultPriority(const Res& res, const RES_CONFIG& entry);

    /// Starts the download of a task that now counts as running.
    std::function<void(const Task&)> start;
    /// Called when at most language packs and preloads are left.
    std::function<void()> onNearlyIdle;

    /// A new task in place of the pack's earlier one. Queue it next.
    Task build(const Res& res, PRIORITY_DATA data);
    /// The latest task of a pack, or null.
    Task find(const Res& res) const;
    void forget(const Res& res) { tasks_.erase(res); }

    void addToWaiting(const Task& task);
    void removeFromWaiting(const Task& task);
    void removeFromLoading(const Task& task);
    /// Puts a waiting or running task where the new priority belongs.
    void raise(const Task& task, PRIORITY_DATA data);
    void startNext();
    /// Counts a failed attempt and lowers the task's priority to ERROR if it was higher. Returns whether to
    /// retry.
    static bool needRetry(DownloadTask& task);

    /// Drops the tasks that wait at this priority.
    void cleanWaiting(DOWNLOAD_PRIORITY priority);
    /// Drops all tasks. Transfers under way still finish.
    void reset();

    size_t waitingCount(DOWNLOAD_PRIORITY priority) const;
    /// The running tasks, in the order they started.
    const std::vector<Task>& loading() const { return loading_; }
    /// True when at most language packs are left.
    bool isFinished() const;

private:
    std::vector<Task> takeWaiting(DOWNLOAD_PRIORITY priority, size_t count);

    std::map<Res, Task> tasks_;
    std::map<DOWNLOAD_PRIORITY, std::map<int, MirtQueue<Task>>> waiting_; // by priority and order
    std::vector<Task> loading_;
};
