/*
 * Sends log lines to a sink or to stderr, and turns exceptions into counted, logged reports. All
 * lines pass through write(), which filters by level under a lock; guard() catches what a call
 * throws and gives it to report(), which then calls the hook.
 */
#include "engine/core/Log.h"

#include "engine/core/Text.h"

#include <cstdio>
#include <mutex>

namespace {

struct LogState {
    std::mutex mutex; // workers log too
    logs::Level least = logs::Level::Info;
    std::function<void(logs::Level, std::string_view)> sink;
    errors::Hook hook;
    int errors = 0;
};

LogState& logState()
{
    // Made at first use, so even static initializers can log.
    static LogState logState;
    return logState;
}

void write(logs::Level level, std::string_view line)
{
    static const char* const names[] = {"", "debug", "info", "warn", "error"};
    LogState& s = logState();
    // Held while the sink runs: lines arrive one at a time, and a sink must not log or change the
    // sink or level itself.
    std::lock_guard lock(s.mutex);
    if (level < s.least) return;
    if (s.sink)
        s.sink(level, line);
    else
        fprintf(stderr, "%-5s %.*s\n", names[static_cast<int>(level)], static_cast<int>(line.size()),
                line.data());
}

} // namespace

void logs::debug(std::string_view line)
{
    write(Level::Debug, line);
}

void logs::info(std::string_view line)
{
    write(Level::Info, line);
}

void logs::warn(std::string_view line)
{
    write(Level::Warn, line);
}

void logs::error(std::string_view line)
{
    write(Level::Error, line);
}

void logs::setLevel(Level least)
{
    std::lock_guard lock(logState().mutex);
    logState().least = least;
}

void logs::setSink(std::function<void(Level, std::string_view)> sink)
{
    std::lock_guard lock(logState().mutex);
    logState().sink = std::move(sink);
}

bool errors::guard(const char* where, const std::function<void()>& call)
{
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        report(error.what(), where);
    } catch (...) {
        report("unknown error", where);
    }
    return false;
}

void errors::report(const std::string& what, const std::string& where)
{
    // Counted before the log filters, so the level does not affect count().
    ++logState().errors;
    logs::error(format("%s: %s", where.c_str(), what.c_str()));
    static bool reporting = false;
    if (!logState().hook || reporting) return;
    reporting = true; // an error inside the hook is logged only
    try {
        logState().hook(what, where);
    } catch (const std::exception& error) {
        // Goes to the log directly: a failure of the hook is neither counted nor sent to the hook
        // again.
        logs::error(std::string("the error hook failed: ") + error.what());
    }
    reporting = false;
}

void errors::setHook(Hook hook)
{
    logState().hook = std::move(hook);
}

int errors::count()
{
    return logState().errors;
}
