/*
 * Decides which pack is downloaded next and how many run at once. A task waits in a bucket chosen
 * by its priority and order, startNext() moves it to loading_ and calls start(), and
 * removeFromLoading() frees its place at the end. Neither adding nor removing a task starts
 * another, so the caller must follow with startNext(); raise() does so itself for a waiting task.
 */
#include "src/Controllers/Download/DownloadQueue.h"

#include <algorithm>

namespace {

using Priority = DOWNLOAD_PRIORITY;

constexpr size_t kMostLoading = 5;
constexpr int kAttempts = 2;

struct Limit {
    Priority priority;
    size_t running; // of all priorities together
};
// Rows are tried from the top. With one task running, ERROR may start one more, while LANGUAGE has
// to wait until nothing runs.
constexpr Limit kLimits[] = {
    {Priority::ENTRANCE, 5}, {Priority::HIGHEST, 5},  {Priority::HIGH, 5},    {Priority::NORMAL, 5},
    {Priority::ERROR, 2},    {Priority::LANGUAGE, 1}, {Priority::PRELOAD, 1},
};

struct KeyPriority {
    const char* key;
    Priority priority;
};
constexpr KeyPriority kKeyPriorities[] = {
    {"inbox", Priority::HIGHEST},
    {"achievement_base", Priority::HIGHEST},
    {"quest_base", Priority::HIGHEST},
    {"quest_promotion", Priority::HIGHEST},
    {"moneybank", Priority::HIGHEST},
    {"header_footer_skin_2001", Priority::HIGHEST},
    {"theme_jackpot_wheel", Priority::HIGH},
    {"common_choose_mode", Priority::HIGH},
    {"coupon_base", Priority::HIGH},
};

} // namespace

// Language wins over type, and type over key: a THEME pack with a language gets LANGUAGE.
DownloadQueue::PRIORITY_DATA DownloadQueue::defaultPriority(const Res& res, const RES_CONFIG& entry)
{
    if (!entry.language.empty()) return {Priority::LANGUAGE};
    switch (res.type) {
    case DOWNLOAD_TYPE::THEME:
    case DOWNLOAD_TYPE::THEMELOADING:
    case DOWNLOAD_TYPE::THEMELOADING2:
        return {Priority::HIGHEST};
    case DOWNLOAD_TYPE::THEMEICON:
    case DOWNLOAD_TYPE::THEMEPROMOTION:
        return {Priority::HIGH};
    default:
        break;
    }
    for (const KeyPriority& row : kKeyPriorities)
        if (row.key == res.key) return {row.priority};
    return {Priority::NORMAL, res.type == DOWNLOAD_TYPE::SYSTEM ? 1 : 2};
}

// Replaces the pack's entry in tasks_ but does not queue the new task.
DownloadQueue::Task DownloadQueue::build(const Res& res, PRIORITY_DATA data)
{
    return tasks_[res] = std::make_shared<DownloadTask>(DownloadTask{data.priority, data.order, res});
}

DownloadQueue::Task DownloadQueue::find(const Res& res) const
{
    auto task = tasks_.find(res);
    return task == tasks_.end() ? nullptr : task->second;
}

void DownloadQueue::addToWaiting(const Task& task)
{
    task->state = DOWNLOAD_RES_STATE::WAITING;
    waiting_[task->priority][task->order].enQueue(task);
}

void DownloadQueue::removeFromWaiting(const Task& task)
{
    // Looks in the bucket of the current priority and order, so neither may change while the task
    // waits.
    waiting_[task->priority][task->order].iterateDelete([&](const Task& other) { return other == task; });
}

void DownloadQueue::removeFromLoading(const Task& task)
{
    std::erase(loading_, task);
}

// A task that isn't waiting just gets the new values, which isFinished() still reads while it
// loads.
void DownloadQueue::raise(const Task& task, PRIORITY_DATA data)
{
    bool isWaiting = task->state == DOWNLOAD_RES_STATE::WAITING;
    if (isWaiting) removeFromWaiting(task);
    task->priority = data.priority;
    task->order = data.order;
    if (!isWaiting) return;
    addToWaiting(task);
    startNext();
}

size_t DownloadQueue::waitingCount(Priority priority) const
{
    size_t count = 0;
    auto orders = waiting_.find(priority);
    if (orders == waiting_.end()) return 0;
    for (const auto& [order, tasks] : orders->second) count += tasks.getSize();
    return count;
}

std::vector<DownloadQueue::Task> DownloadQueue::takeWaiting(Priority priority, size_t count)
{
    std::vector<Task> taken;
    // One order is emptied before the next: asked for 3 with 2 in the first, it takes the third
    // from the following one.
    for (auto& [order, tasks] : waiting_[priority])
        while (taken.size() < count && !tasks.isEmpty()) taken.push_back(tasks.deQueue());
    return taken;
}

void DownloadQueue::startNext()
{
    if (loading_.size() >= kMostLoading) return;
    std::vector<Task> next;
    Priority last = Priority::PRELOAD; // the lowest that was asked
    for (const Limit& limit : kLimits) {
        if (waitingCount(limit.priority) == 0) continue;
        last = limit.priority;
        if (loading_.size() >= limit.running) continue;
        next = takeWaiting(last, limit.running - loading_.size());
        break;
    }
    for (const Task& task : next) {
        // A forgotten task of the same pack may still run; the transfer then tells only the new one of its
        // end.
        std::erase_if(loading_, [&](const Task& old) { return old->res == task->res; });
        task->state = DOWNLOAD_RES_STATE::LOADING;
        loading_.push_back(task);
    }
    // Starts come after the whole batch is in loading_, so a startNext() called from within one
    // counts them all.
    for (const Task& task : next) start(task);
    // PRELOAD also remains when no task waits, so an empty queue gets here too.
    if (last >= Priority::LANGUAGE) onNearlyIdle();
}

bool DownloadQueue::needRetry(DownloadTask& task)
{
    // A count of 0 becomes 1 and earns another attempt; 1 becomes 2 and ends it.
    if (++task.try_count >= kAttempts) return false;
    if (task.priority < Priority::ERROR) {
        task.priority = Priority::ERROR;
        task.order = 1;
    }
    return true;
}

void DownloadQueue::cleanWaiting(Priority priority)
{
    // The buckets are swapped out first, so forget() cannot alter what the loop walks.
    for (auto& [order, tasks] : std::exchange(waiting_[priority], {}))
        for (const Task& task : tasks) forget(task->res);
}

// Stops no transfer, yet the limits count from zero again.
void DownloadQueue::reset()
{
    tasks_.clear();
    waiting_.clear();
    loading_.clear();
}

// Language tasks are ignored, waiting or loading; waiting ERROR and PRELOAD tasks do count.
bool DownloadQueue::isFinished() const
{
    for (const Limit& limit : kLimits)
        if (limit.priority != Priority::LANGUAGE && waitingCount(limit.priority)) return false;
    return std::all_of(loading_.begin(), loading_.end(),
                       [](const Task& task) { return task->priority == Priority::LANGUAGE; });
}
