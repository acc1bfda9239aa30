/*
 * Runs downloads that succeed, fail or are found present, and compares what the records and the
 * debug overlay say about them. Packs are published first and known after restart(); planned
 * faults then decide how each transfer goes, and frames of virtual time let it happen.
 */
#include "tests/packages/Device.h"

#include "engine/core/Json.h"
#include "engine/text/Label.h"

namespace {

class DownloadRecordsTest : public PackagesTest {
protected:
    // Records can be read in debug mode only, and the flag is global, so the destructor resets it
    // for other tests.
    DownloadRecordsTest() { Config::appDebugMode = true; }
    ~DownloadRecordsTest() override { Config::appDebugMode = false; }
};

TEST_F(DownloadRecordsTest, tellHowTheDownloadsOfARunWent)
{
    for (const char* key : {"good", "bad", "there"}) publish(key, {{"file", key}});
    restart();
    // Fetched in an earlier run, so that the next one finds it on the disk.
    fetch("there");
    restart();
    // Two attempts of the queue with three transfers each use up all six, hence "Try:2" below.
    plan("bad", "missing", 6);
    plan("good", "slow");
    downloads().forceEntranceDownload(Type::SYSTEM, "there");
    downloads().forceEntranceDownload(Type::SYSTEM, "good");
    // Values count from 1, so this is the first record, "there", before a frame has passed.
    EXPECT_EQ(downloads().records().table()["records"][1]["state_name"].text(), "WAITING");
    downloads().download(Type::SYSTEM, "good");
    fetch("bad", 3);
    fetch("good", 10);

    const DownloadRecords& records = downloads().records();
    EXPECT_EQ(split(records.text(), '\n')[2], "[SUCCESS] system_there | Priority:ENTRANCE(0) Order:1 | "
                                              "Size:0KB | State:SUCCESS | Try:0 duration:0s "
                                              "| Force:default");
    EXPECT_EQ(split(records.text(DOWNLOAD_RES_STATE::FAILED), '\n')[2],
              "[FAILED] system_bad | Priority:ERROR(4) Order:1 | Size:0KB | State:FAILED | Try:2 duration:0s "
              "error:[404:errorCode: 404, theTagName: ]");
    // "good" was asked for three times but has one record, next to "there" and "bad".
    EXPECT_EQ(records.stats()["total"].number(), 3);

    std::string path = records.writeFile();
    json::Parsed file = json::parse(Files::readPath(path).value_or(""));
    EXPECT_EQ(file.error, "");
    EXPECT_EQ(file.value["summary"]["total"].number(), 2) << "one was found present";
    // "there" is left out of the file, so "good" moves up to first place.
    EXPECT_EQ(file.value["records"][1]["down_key"].text(), "good");
    EXPECT_EQ(file.value["records"][1]["duration"].number(), 8);

    Config::appDebugMode = false;
    EXPECT_EQ(records.text(), "Download records only available in debug mode");
    EXPECT_EQ(records.writeFile(), "");
}

TEST_F(DownloadRecordsTest, theOverlayListsWhatRuns)
{
    publish("inbox", {{"file", "1"}});
    restart();
    Stage::shared().runScene(std::make_shared<Scene>());
    downloads().showDebugText();
    plan("inbox", "slow");
    downloads().download(Type::SYSTEM, "inbox");
    // Looks the label up in the current scene at each call, so after a change of scene it reads
    // the new one.
    auto text = [] { return Stage::shared().scene()->need<Label>("debug_node.label").text(); };
    EXPECT_EQ(text(), "priority:1\ndown_type:2 key:inbox");
    Stage::shared().runScene(std::make_shared<Scene>()); // another scene gets its own
    // Long enough for the slow download to end, which empties the list.
    frames(10);
    EXPECT_EQ(text(), "");
    downloads().hideDebugText();
    EXPECT_EQ(Stage::shared().scene()->find("debug_node"), nullptr);
}

} // namespace
