/*
 * Checks a group of packs that is fetched together under rules: when it may start, what is told on
 * failure, and when it counts as finished. The rules are callbacks into the fixture, so a test
 * steers them through its fields and counts the calls.
 */
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/Popup/PopupController.h"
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
        // The callbacks read the fixture when called, so changing `isUnlocked` affects an existing
        // DownloadResource. They must not outlive the fixture.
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
    // While the level is locked, neither the check nor the event may ask for a zip.
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL);
    frames(2);
    EXPECT_EQ(zips(), "");
    isUnlocked = true;
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL);
    frames(2);
    EXPECT_TRUE(packages.hasDownloadEnd());
    // Once for the group, not once per pack.
    EXPECT_EQ(finishes, 1);
}

TEST_F(DownloadResourceTest, tellsOnceThatOneHasFailedAndFinishesWhenItComesAfterAll)
{
    DownloadResource packages(rules());
    // Each request costs six faults: two attempts of the queue with three transfers each. 18 last
    // for the first request, the second, and the retry that follows by itself; the attempt after
    // that succeeds.
    plan("sounds", "missing", 18);
    std::string ends;
    packages.downloadResource({}, [&](bool isComplete) { ends += isComplete ? "+" : "-"; });
    frames(10);
    EXPECT_EQ(ends, "-");
    EXPECT_EQ(finishes, 0);
    EXPECT_EQ(DownloadResource::getResourceListDownloadState(rules().getResource()), "failed");
    EXPECT_EQ(DownloadResource::getResourceListDownloadState({{Type::SYSTEM, "unknown"}}, true), "invalid");

    // It fails as the program asks again, and once more by itself some minutes later. The player, who knows,
    // is not told. It comes at the next attempt.
    auto& popups = PopupController::getInstance();
    int notices = popups.getDialogCount();
    packages.downloadResource();
    frames(200);
    EXPECT_EQ(finishes, 0);
    EXPECT_EQ(popups.getDialogCount(), notices);
    frames(400);
    EXPECT_EQ(finishes, 1);
    // The callback belongs to the first request and is not called again when the pack comes later.
    EXPECT_EQ(ends, "-");
}

} // namespace
