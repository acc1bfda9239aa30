/*
 * Records fetched files with a number of days to live and checks what is removed when these have
 * passed. Every test gets a home of its own and a second search path that plays the part of the
 * shipped resources. Names are stored by the day on which they expire, so the results depend on
 * the clock and its zone.
 */
#include "src/Network/FetchedFiles.h"
#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"

#include <gtest/gtest.h>

namespace {

class FetchedFilesTest : public testing::Test {
protected:
    FetchedFilesTest()
    {
        Files::setHome(Files::temporaryFolder("fetched"));
        Files::setSearchPaths({Files::inHome("files"), resources_});
    }
    ~FetchedFilesTest() override
    {
        // The singles end while the home is still the temporary one.
        Singles::endAll();
        Files::setHome("");
        Files::setSearchPaths({});
    }
    static void write(const std::string& path) { Files::writePath(path, "content"); }

    const std::string resources_ = Files::temporaryFolder("resources");
};

TEST_F(FetchedFilesTest, areRemovedByTheFirstLoginOfTheDayOnWhichTheyExpire)
{
    constexpr double evening = 1706747400; // 31 January 2024, 23:30 an hour west of Greenwich
    constexpr double day = 86400;
    Clock::useVirtual(evening);
    Clock::setZone(-3600);
    for (const char* name : {"a.mp4", "b.mp3", "kept.mp4"}) write(Files::inHome("files/") + name);
    FetchedFiles::recordDownloadFile("a.mp4");
    FetchedFiles::recordDownloadFile("b.mp3");
    FetchedFiles::recordDownloadFile("kept.mp4", 30);
    // Without a number a file lives 7 days. The day is the local one: 31 January gives 7 February,
    // while Greenwich already has 1 February.
    EXPECT_EQ(Store::shared().text("downloadfiles_20240207"), "a.mp4#b.mp3");

    Clock::setWall(evening + 6 * day);
    FetchedFiles::removeExpiredFiles();
    EXPECT_TRUE(Files::exists("a.mp4"));
    Clock::setWall(evening + 7 * day);
    FetchedFiles::removeExpiredFiles();
    EXPECT_EQ(Files::listPath(Files::inHome("files")), std::vector<std::string>{"kept.mp4"});
    EXPECT_EQ(Store::shared().text("downloadfiles_20240207"), "");
    Clock::setZone(0);
}

TEST_F(FetchedFilesTest, nothingElseIsRemoved)
{
    write(Files::inHome("secret"));
    write(resources_ + "/shipped.mp3");
    // With 0 days all three expire at once. The first leads out of the folder of fetched files,
    // the second is found only among the resources, and the third names nothing.
    for (const char* name : {"../secret", "shipped.mp3", ""}) FetchedFiles::recordDownloadFile(name, 0);
    FetchedFiles::removeExpiredFiles();
    EXPECT_TRUE(Files::readPath(Files::inHome("secret")));
    EXPECT_TRUE(Files::exists("shipped.mp3"));
}

} // namespace
