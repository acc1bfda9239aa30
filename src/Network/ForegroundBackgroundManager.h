#pragma once

#include "engine/core/Singles.h"

#include <functional>
#include <string>
#include <vector>

/// Runs what is to be done when the player leaves the application, and when they come back.
class ForegroundBackgroundManager : public Single<ForegroundBackgroundManager> {
public:
    /// Lower priorities run first; an error in a task is logged and the next one runs, unless it may not
    /// continue.
    struct Options {
        int priority = 100;
        std::string taskName = {};
        bool continueOnError = true;
    };
    /// A task returns false to skip all remaining tasks.
    using Task = std::function<bool()>;

    void registerAutoExecuteTaskBG(std::function<void()> task, Options options);
    void registerAutoExecuteTaskFG(Task task, Options options);
    /// After the tasks above: `executeFunc` runs when `checkFunc` says so.
    void registerSequentialCheckTaskFG(std::function<bool()> checkFunc, Task executeFunc, Options options);

    void executeBackground();
    /// False when a task ended the run.
    bool executeForeground();

private:
    struct Entry : Options {
        std::function<bool()> check;
        Task task;
    };
    static void add(std::vector<Entry>& entries, const char* kind, Entry entry);
    static bool runAutomatic(const Entry& entry, const char* failure);

    std::vector<Entry> background_, foreground_, checks_;
};
