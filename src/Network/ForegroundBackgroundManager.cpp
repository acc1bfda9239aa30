/*
 * Keeps three lists of tasks sorted by priority and runs them when the application goes to the
 * background or returns. On return the automatic tasks come first, then the checked ones, and a
 * task that gives false ends the whole run. Errors are caught and logged in attempt();
 * continueOnError decides whether the run goes on.
 */
#include "src/Network/ForegroundBackgroundManager.h"

#include "engine/core/CallStack.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <stdexcept>

namespace {

/// Gives `otherwise` when the call threw, and logs it.
bool attempt(const std::function<bool()>& call, const char* kind,
             const ForegroundBackgroundManager::Options& task, bool otherwise)
{
    // Only what derives from std::exception is caught; anything else passes through to the caller.
    try {
        return call();
    } catch (const std::exception& error) {
        logs::error(format("[ForegroundBackgroundManager] %s - 任务名称: %s, 优先级: %d, 错误信息: %s", kind,
                           task.taskName.c_str(), task.priority, error.what()) +
                    "\n" + CallStack::ofError());
    }
    return otherwise;
}

} // namespace

void ForegroundBackgroundManager::add(std::vector<Entry>& entries, const char* kind, Entry entry)
{
    // A nameless background task of priority 100 is logged as "BG_Task_100".
    if (entry.taskName.empty()) entry.taskName = kind + std::to_string(entry.priority);
    // upper_bound places an entry behind those of equal priority, so these run in the order of
    // their registration.
    auto place = std::upper_bound(entries.begin(), entries.end(), entry,
                                  [](const Entry& a, const Entry& b) { return a.priority < b.priority; });
    entries.insert(place, std::move(entry));
}

void ForegroundBackgroundManager::registerAutoExecuteTaskBG(std::function<void()> task, Options options)
{
    // Background tasks have no say in the run, so the wrapper gives a constant true to fit the
    // Task type.
    add(background_, "BG_Task_", {options, {}, [task = std::move(task)] {
                                      task();
                                      return true;
                                  }});
}

void ForegroundBackgroundManager::registerAutoExecuteTaskFG(Task task, Options options)
{
    add(foreground_, "FG_Task_", {options, {}, std::move(task)});
}

void ForegroundBackgroundManager::registerSequentialCheckTaskFG(std::function<bool()> checkFunc,
                                                                Task executeFunc, Options options)
{
    add(checks_, "FG_CheckTask_", {options, std::move(checkFunc), std::move(executeFunc)});
}

void ForegroundBackgroundManager::executeBackground()
{
    for (const Entry& entry : background_) runAutomatic(entry, "后台自动执行任务执行失败");
}

bool ForegroundBackgroundManager::executeForeground()
{
    for (const Entry& entry : foreground_)
        if (!runAutomatic(entry, "前台自动执行任务执行失败")) return false;
    for (const Entry& entry : checks_) {
        // Serves as the result of a call that threw: true moves on to the next entry, false ends
        // the run without an exception.
        bool goesOn = entry.continueOnError;
        bool isDue = false;
        auto check = [&] {
            isDue = entry.check();
            // A negative answer must not end the run, so it travels in isDue. After a check that
            // threw, isDue is still false and the task is skipped.
            return true;
        };
        if (!attempt(check, "检查任务条件判断失败", entry, goesOn)) return false;
        if (isDue && !attempt(entry.task, "检查任务执行失败", entry, goesOn)) return false;
    }
    return true;
}

bool ForegroundBackgroundManager::runAutomatic(const Entry& entry, const char* failure)
{
    // Cleared only once the task has returned, which tells a task that gave false from one that
    // threw.
    bool hasFailed = true;
    auto task = [&] {
        bool result = entry.task();
        hasFailed = false;
        return result;
    };
    bool result = attempt(task, failure, entry, true);
    // Unlike a failed check, this leaves executeForeground() or executeBackground() as an
    // exception, and the remaining tasks do not run.
    if (hasFailed && !entry.continueOnError)
        throw std::runtime_error(entry.taskName + "任务失败且不允许继续执行");
    return result;
}
