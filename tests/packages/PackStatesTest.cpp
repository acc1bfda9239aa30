/*
 * Checks how the download controller decides that a pack is needed, complete or to be fetched
 * again, and how it tells those who wait for it. Most tests set up a version table or publish
 * packs, restart so that the new run reads them, then fetch and compare state(). Changes to
 * published packs or stored commits are followed by another restart before they are judged. The
 * later tests cover callers that share one request and the waits for groups of packs, where
 * frames() lets the downloads proceed.
 */
#include "platform/sdk/SdkSimulator.h"
#include "src/UI/SpineTools.h"
#include "tests/packages/Device.h"

#include "engine/io/Store.h"
#include "platform/Device.h"
#include "src/Controllers/Download/FaultyPackages.h"
#include "src/Controllers/Download/PackNames.h"
#include "src/Controllers/Download/ThemeDownloads.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"

namespace {

class PackStatesTest : public PackagesTest {
protected:
    // The device is shared by the whole process, so a test that switched it would otherwise change
    // the platform for the tests after it.
    ~PackStatesTest() override { Device::shared().use("android"); }
    /// What a pack's two questions answer: "need complete", each 0 or 1.
    std::string state(const char* key)
    {
        return format("%d %d", downloads().needDownload(Type::SYSTEM, key),
                      downloads().checkFileDownloadEnd(Type::SYSTEM, key));
    }
};

TEST_F(PackStatesTest, somePacksNeedNoFiles)
{
    // The first table holds the versions wanted now, the second those that came with the app, with
    // the pack type joined to its key.
    restartWith(
        R"({"system": {"new": {"version": 7}, "test": {"version": -1}, "forced": {"version": -2, "force": true},
                   "finished": {"version": 1}, "inside": {"version": 7, "in_apk": true}, "exempt": {"version": 7},
                   "shipped": {"version": 7}, "older": {"version": 8}}})",
        R"({"1070": {"system_exempt": {"download_type": "system", "download_key": "exempt", "version": 0},
                   "system_shipped": {"download_type": "system", "download_key": "shipped", "version": 7},
                   "system_older": {"download_type": "system", "download_key": "older", "version": 7}}})");
    // Until mergeResVersion() runs, the shipped versions do not count and the pack still looks
    // needed. Afterwards wanted 7 against shipped 7 needs nothing, while wanted 8 against shipped
    // 7 does.
    EXPECT_EQ(state("shipped"), "1 0");
    downloads().mergeResVersion();
    // The two answers are not opposites: a forced pack of version -2 is needed and complete at
    // once, and an empty key is neither. A key without a row counts as complete, so nobody waits
    // for it. Exempt shows that a shipped version of 0 frees a pack from the wanted 7.
    const std::pair<const char*, const char*> cases[] = {
        {"new", "1 0"},    {"test", "1 0"},    {"forced", "1 1"}, {"finished", "0 1"}, {"inside", "0 1"},
        {"exempt", "0 1"}, {"shipped", "0 1"}, {"older", "1 0"},  {"unknown", "0 1"},  {"", "0 0"}};
    for (const auto& [key, expected] : cases) EXPECT_EQ(state(key), expected) << key;
    EXPECT_FALSE(downloads().needDownload(Type::SYSTEM, "test", true));
    // A pack that needs nothing still reports its end to the caller, an unknown one reports
    // nothing, and neither causes a request.
    EXPECT_EQ(fetch("exempt"), "+");
    EXPECT_EQ(fetch("unknown"), "");
    EXPECT_TRUE(shelf.asked.empty());

    Device::shared().use("mac");
    EXPECT_EQ(state("new"), "0 1");
}

TEST_F(PackStatesTest, aPackUnderTestIsFetchedOnceInEachRun)
{
    serve("HotUpdate/test", "HotUpdate/test", {{"file", "tested"}});
    for (int run = 0; run < 2; ++run) {
        // The version stays -1 in both runs, so no number can tell that the pack is new. The
        // restart alone makes it needed again, and the fetch settles it for the rest of that run.
        restartWith(R"({"system": {"test": {"version": -1}}})");
        EXPECT_EQ(state("test"), "1 0");
        EXPECT_EQ(fetch("test"), "+");
        EXPECT_EQ(state("test"), "0 1");
        EXPECT_EQ(content("test/file"), "tested");
    }
}

TEST_F(PackStatesTest, fallsBackToPlainTexturesWithoutAFailure)
{
    Device::Profile profile;
    profile.textureFormat = "etc2";
    Device::shared().use(profile);
    // The first has no special pack, the second a wrong one, the third is as it should be.
    serve("HotUpdate/none_7", "HotUpdate/none_7", {{"7.version", ""}});
    // This archive is found but its tf.ver names png instead of etc2, so it must be turned down in
    // favour of wrong_7.
    serve("HotUpdate/wrong_etc2_7", "HotUpdate/wrong_etc2_7", {{"7.version", ""}, {"tf.ver", "png"}});
    serve("HotUpdate/wrong_7", "HotUpdate/wrong_7", {{"7.version", ""}, {"tf.ver", "png"}});
    // The line break after etc2 must not spoil the comparison.
    serve("HotUpdate/good_etc2_7", "HotUpdate/good_etc2_7", {{"7.version", ""}, {"tf.ver", "etc2\n"}});
    const char* table =
        R"({"system": {"none": {"version": 7, "etc2": true}, "wrong": {"version": 7, "etc2": true},
                           "good": {"version": 7, "etc2": true}}})";
    restartWith(table);
    for (const char* key : {"none", "wrong", "good"}) {
        // One "+" means that the detour through the plain archive is not told to the caller as a
        // failure.
        EXPECT_EQ(fetch(key), "+") << key;
        EXPECT_EQ(state(key), "0 1") << key;
    }
    Device::shared().use("android"); // the player's next phone, with the same files
    profile.textureFormat = "astc";
    Device::shared().use(profile);
    restartWith(table);
    // The version is still 7, but the installed files are in etc2 and this device wants astc, so
    // the pack is needed again.
    EXPECT_EQ(state("good"), "1 0");
}

TEST_F(PackStatesTest, theWebBuildTakesNoDifferencesAndStillKnowsItsPacks)
{
    publish("inbox", {{"file", "old"}});
    restart();
    fetch("inbox");
    publish("inbox", {{"file", "new"}});
    restart();
    Device::shared().use("facebook");
    // The size is read before the fetch and compared after it, so installing the pack must not
    // change the answer.
    double size = downloads().getResZipSize(Type::SYSTEM, "inbox");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(state("inbox"), "0 1");
    EXPECT_EQ(downloads().getResZipSize(Type::SYSTEM, "inbox"), size);
}

TEST_F(PackStatesTest, faultyPacksAreFetchedAgain)
{
    publish("inbox", {{"file", "1"}});
    restart();
    fetch("inbox");
    EXPECT_EQ(state("inbox"), "0 1");
    // Each entry should be a pair of type and key. The incomplete pair and the plain text must be
    // passed over without stopping the others.
    FaultyPackages::clearErrorRes(
        Value::list({Value::list({Type::SYSTEM, "inbox"}), Value::list({7}), "nonsense"}));
    EXPECT_EQ(state("inbox"), "1 0");
    EXPECT_EQ(fetch("inbox"), "+");
    // Clearing the pack leads to a second download of the whole archive.
    EXPECT_EQ(zips(), "inbox inbox");
}

TEST_F(PackStatesTest, leftoversOfMovedPacksGoAndNothingElse)
{
    publish("challenge", {{"file", "1"}});
    publish("other", {{"file", "1"}});
    restart();
    fetch("challenge");
    fetch("other");
    downloads()._cleanMovedToDownloadConfigModules();
    EXPECT_EQ(content("challenge/file"), "1") << "it is installed";
    Files::writePath(home + "/packages/vvip/old", "1");
    // Without its commit the pack no longer counts as installed although its files are still on
    // disk, which is what makes them leftovers. Before this change the same call had to leave them
    // alone.
    Store::shared().set("system_challenge_commit", "");
    restart();
    downloads()._cleanMovedToDownloadConfigModules();
    EXPECT_EQ(content("challenge/file"), "missing");
    EXPECT_EQ(content("other/file"), "1");
    EXPECT_EQ(content("vvip/old"), "1") << "it is not configured";
}

TEST_F(PackStatesTest, resourcePathsLeadToTheirPacks)
{
    restartWith(
        R"({"system": {"bingo": {"version": 7}, "common_jackpot": {"version": 7}, "facebook_new": {"version": 7}},
                   "theme": {"12002": {"version": 7}}})");
    // Theme folders give their name up to the number as type and the digits as key. Elsewhere the
    // type is system and the key comes from the folders: common/jackpot is joined to
    // common_jackpot, activities and games are skipped, and activities with nothing behind it
    // leaves the key empty. Paths without a configured pack, such as sounds, still get an answer.
    const std::pair<const char*, const char*> cases[] = {
        {"theme_resource/theme12002/a.png", "theme_12002"},
        {"theme_loading2/theme11/x", "theme_loading2_11"},
        {"activities/facebook_new/ui/a", "system_facebook_new"},
        {"activities", "system_"},
        {"games/bingo/ui/a.png", "system_bingo"},
        {"common/jackpot/a.png", "system_common_jackpot"},
        {"sounds/a.mp3", "system_sounds"}};
    for (const auto& [path, pack] : cases) {
        Value info = downloads().getResInfoByResPath(path);
        EXPECT_EQ(info["down_type"].text() + "_" + info["down_key"].text(), pack) << path;
    }
    EXPECT_EQ(downloads().getResInfoByResPath("theme_resource/theme12002/a.png")["need"].text(), "true");
}

TEST_F(PackStatesTest, aMissingSkeletonIsReportedWithItsPack)
{
    restartWith(R"({"theme": {"12002": {"version": 7}}})");
    downloads(); // makes the controller, which provides the lookup
    Node parent;
    EXPECT_EQ(SpineTools::addSpineAnimation(parent, {"theme_resource/theme12002/spines/lost"}), nullptr);
    // This takes the latest analytics call, so nothing that reports may come between the failed
    // animation and this line.
    Value record = SdkSimulator::of(Sdk::Kind::Analytics).calls().back().arguments;
    EXPECT_EQ(record["msg"].text(), "spine");
    EXPECT_EQ(record["down_key"].text(), "12002");
    EXPECT_EQ(record["need"].text(), "true");
}

TEST_F(PackStatesTest, callersThatShareARequestHearOneEnd)
{
    publish("inbox", {{"file", "1"}});
    restart();
    // Six failed answers use up one shared request with its retries, so a and b each hear a single
    // failure.
    plan("inbox", "missing", 6);
    std::string told;
    auto ask = [&](const char* name) {
        downloads().getDownloadRes(Type::SYSTEM, "inbox",
                                   {[&told, name](DOWNLOAD_TYPE, const std::string&) { told += name; },
                                    [&told, name] { told += std::string("-") + name; }});
    };
    ask("a"), ask("b");
    frames(2);
    EXPECT_EQ(told, "-a-b");
    ask("c"), ask("d");
    frames(1);
    // The pack is installed by now, so e is answered inside the call, without another frame.
    ask("e");
    EXPECT_EQ(told, "-a-bcde");
    // Six failures and one success make seven; c and d shared the last one and e needed none.
    EXPECT_EQ(zips(), "inbox inbox inbox inbox inbox inbox inbox");
}

TEST_F(PackStatesTest, aSharedRequestThatALoginDroppedStartsAgain)
{
    for (const char* key : {"a", "b", "c", "d", "e", "inbox"}) publish(key, {{"file", key}});
    restart();
    for (const char* key : {"a", "b", "c", "d", "e"}) downloads().download(Type::SYSTEM, key);
    int told = 0;
    auto count = [&told](DOWNLOAD_TYPE, const std::string&) { ++told; };
    downloads().getDownloadRes(Type::SYSTEM, "inbox", count); // waits behind the five others
    // The reset drops the waiting request without calling its caller back.
    downloads().reset();
    frames(2);
    ASSERT_EQ(told, 0);
    downloads().getDownloadRes(Type::SYSTEM, "inbox", count);
    frames(2);
    // The second call starts the dropped request again, and both callers, the old one included,
    // hear its end.
    EXPECT_EQ(told, 2);
}

TEST_F(PackStatesTest, theLobbyWaitsForForcedPacksAndItsFirstIcons)
{
    Value themes = Value::table();
    for (int id = 11001; id <= 11020; ++id) {
        publish(Type::THEMEICON, std::to_string(id), {{"icon", "1"}});
        themes.add({{"theme_id", id}});
    }
    publish("lobby", {{"file", "1"}}, {{"force", true}});
    publish("later", {{"file", "1"}});
    restart();
    DataCenter::set("user.lobby.themeInfo", themes);
    // One forced pack and eight of the twenty icons; "later" is not forced and does not count.
    EXPECT_EQ(downloads().getEntranceDownloadList().size(), 1u + 8u);
    // Icon 11020 lies beyond the first eight and therefore adds one entry. The unknown pack has no
    // row and adds none.
    ThemeDownloads::ForceEntranceThemeDownload("11020");
    downloads().forceEntranceDownload(Type::SYSTEM, "unknown");
    EXPECT_EQ(downloads().getEntranceDownloadList().size(), 1u + 8u + 1u);

    int finished = 0;
    EventCenter::registerEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH, "test",
                               [&](const Value&) { ++finished; });
    for (const auto& [res, entry] : downloads().getEntranceDownloadList())
        downloads().download(res.type, res.key);
    downloads().startCheckNotifyEnterGameDownloadFinish();
    // The downloads are still under way, so the event must wait for them.
    EXPECT_EQ(finished, 0);
    frames(2);
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(downloads().getEntranceDownloadList().empty());
    downloads().reset(); // by the next login
    // With nothing left to fetch, the event comes within the call itself.
    downloads().startCheckNotifyEnterGameDownloadFinish();
    EXPECT_EQ(finished, 2);
}

TEST_F(PackStatesTest, aThemeWaitsForItsPacksAlsoWhenOneFails)
{
    for (const char* key : {"12002", "12003"}) publish(Type::THEME, key, {{"file", key}});
    publish("extra", {{"file", "1"}});
    restart();
    int ends = 0;
    downloads().startThemeDownload({}, [&] { ++ends; });
    EXPECT_EQ(ends, 1) << "nothing is forced";
    plan("12003", "missing", 6);
    // This pack is already on its way when it is forced below, so the wait must also take in a
    // download it did not start.
    downloads().download(Type::SYSTEM, "extra");
    for (const char* key : {"12002", "12003"}) downloads().forceThemeDownload(Type::THEME, key);
    downloads().forceThemeDownload(Type::SYSTEM, "extra");
    downloads().startThemeDownload({}, [&] { ++ends; });
    EXPECT_EQ(ends, 1);
    frames(2);
    EXPECT_EQ(ends, 2);
    // The wait is over although one of the three forced packs is still counted.
    EXPECT_EQ(downloads().checkThemeDownloadFinish().total, 1);
}

} // namespace
