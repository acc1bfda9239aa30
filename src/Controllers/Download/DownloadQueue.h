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
    /// At most languages and preloads are left to do.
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
    /// After a failed attempt. True when the task may wait for a second one, at the priority that it now has.
    static bool needRetry(DownloadTask& task);

    /// Forgets what waits at the priority.
    void cleanWaiting(DOWNLOAD_PRIORITY priority);
    /// Forgets everything. Transfers under way still end.
    void reset();

    size_t waitingCount(DOWNLOAD_PRIORITY priority) const;
    /// In the order of their start.
    const std::vector<Task>& loading() const { return loading_; }
    /// Nothing runs or waits but languages.
    bool isFinished() const;

private:
    std::vector<Task> takeWaiting(DOWNLOAD_PRIORITY priority, size_t count);

    std::map<Res, Task> tasks_;
    std::map<DOWNLOAD_PRIORITY, std::map<int, MirtQueue<Task>>> waiting_; // by priority and order
    std::vector<Task> loading_;
};
