/*
 * Measures in virtual time how long the login waits for forced packs, also when one of them cannot
 * be fetched.
 */
#include "src/Controllers/Login/LoginDownloads.h"
#include "tests/packages/Device.h"

namespace {

class LoginDownloadsTest : public PackagesTest {
protected:
    void publishForced(const char* key)
    {
        publish(key, {{"data.bin", std::string(20000, *key)}}, {{"force", true}});
    }
    /// How long it takes until all is told to be there, in seconds.
    double duration()
    {
        double share = 0, start = Clock::now();
        LoginDownloads entrance;
        // A total of 0 means that there is nothing to fetch and counts as done. The callback
        // writes to a local variable, so the schedule is stopped before that goes out of scope.
        // The loop gives up after 300 seconds.
        entrance.start([&share](double received, double total) { share = total > 0 ? received / total : 1; });
        while (share < 1 && Clock::now() < start + 300) frames(1 / 60.0);
        entrance.stopDownloadSchedule();
        return Clock::now() - start;
    }
};

TEST_F(LoginDownloadsTest, aPackThatFailsLocksNobodyOut)
{
    for (const char* key : {"a", "b", "c", "d"}) publishForced(key);
    restart();
    plan("a", "missing", 100);
    EXPECT_LT(duration(), 60);
    EXPECT_TRUE(Files::exists("d/data.bin"));
    EXPECT_FALSE(Files::exists("a/data.bin"));
}

TEST_F(LoginDownloadsTest, nothingToBringIsDoneAtOnce)
{
    EXPECT_EQ(duration(), 0);
}

} // namespace
