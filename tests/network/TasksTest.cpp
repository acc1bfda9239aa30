/*
 * Checks in which order the foreground tasks run and what stops them. Each task appends its name
 * to a string, and run() adds whether the manager got through, so one comparison covers both.
 */
#include "engine/core/Log.h"
#include "src/Network/ForegroundBackgroundManager.h"
#include "tests/network/Session.h"

#include <stdexcept>

namespace {

class TasksTest : public Session {
protected:
    using Options = ForegroundBackgroundManager::Options;

    TasksTest()
    {
        logs::setSink([this](logs::Level, std::string_view line) { log += line; });
        // Registered first yet run last: the check follows the automatic tasks, which go by
        // ascending number (10, 20, 30) and not by registration.
        tasks.registerSequentialCheckTaskFG([this] { return isDue; }, task("check "), {});
        tasks.registerAutoExecuteTaskFG(task("third "), {30, "third"});
        tasks.registerAutoExecuteTaskFG(task("first "), {10, "first"});
        // The wrapper looks up `second` at each run, so a test can replace it after registration.
        tasks.registerAutoExecuteTaskFG([this] { return second(); }, {20, "second"});
    }
    ~TasksTest() override { logs::setSink(nullptr); }

    ForegroundBackgroundManager::Task task(const char* name)
    {
        return [this, name] {
            done += name;
            return true;
        };
    }
    std::string run()
    {
        done.clear();
        return tasks.executeForeground() ? done + "through" : done + "ended";
    }

    ForegroundBackgroundManager& tasks = ForegroundBackgroundManager::getInstance();
    bool isDue = true;
    std::function<bool()> second = task("second ");
    std::string done, log;
};

TEST_F(TasksTest, runInTheirOrderUntilOneEndsTheRun)
{
    EXPECT_EQ(run(), "first second third check through");
    isDue = false;
    EXPECT_EQ(run(), "first second third through");
    second = [] { return false; };
    EXPECT_EQ(run(), "first ended");
    // An exception is logged and the run goes on, whereas `false` ended it.
    second = []() -> bool { throw std::runtime_error("broken"); };
    EXPECT_EQ(run(), "first third through");
    EXPECT_NE(log.find("second, 优先级: 20, 错误信息: broken"), log.npos) << log;

    // With `false` as third option the exception leaves the run instead.
    tasks.registerAutoExecuteTaskFG([this] { return second(); }, {5, "needed", false});
    EXPECT_THROW(run(), std::runtime_error);
}

} // namespace
