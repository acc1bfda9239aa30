#include "src/Controllers/Download/DownloadResource.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "tests/packages/Device.h"

namespace {

struct DownloadResourceTest : PackagesTest {
    DownloadResourceTest()
    {
        publish("board", {{"a.txt", "a"}});
        publish("sounds", {{"b.txt", "b"}});
        restart();
    }
    DownloadResource::Rules rules()
    {
        return {.getResource =
                    [] {
                        return DownloadResource::List{{Type::SYSTEM, "board"}, {Type::SYSTEM, "sounds"}};
                    },
                .isDownloadResLevelAvailable = [this] { return isUnlocked; },
                .onDownloadFinish = [this] { ++finishes; }};
    }

    bool isUnlocked = false;
    int finishes = 0;
};

TEST_F(DownloadResourceTest, fetchesAllOnceTheLevelAllows)
{
    DownloadResource packages(rules());
    packages.checkForceDownloadResource();
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL);
    frames(2);
    EXPECT_EQ(zips(), "");
    isUnlocked = true;
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL);
    frames(2);
    EXPECT_TRUE(packages.hasDownloadEnd());
    EXPECT_EQ(finishes, 1);
}

TEST_F(DownloadResourceTest, tellsOnceThatOneHasFailed)
{
    DownloadResource packages(rules());
    plan("sounds", "missing", 6);
    std::string ends;
    packages.downloadResource({}, [&](bool isComplete) { ends += isComplete ? "+" : "-"; });
    frames(10);
    EXPECT_EQ(ends, "-");
    EXPECT_EQ(finishes, 0);
    EXPECT_EQ(DownloadResource::getResourceListDownloadState(rules().getResource()), "failed");
    EXPECT_EQ(DownloadResource::getResourceListDownloadState({{Type::SYSTEM, "unknown"}}, true), "invalid");
}

} // namespace
