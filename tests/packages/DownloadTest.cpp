/*
 * Takes packs through their whole life on a device: first download, restart, damage, update by
 * difference, faults, a full disk and a killed process. Packs are published, restart() makes them
 * known, and fetch() runs frames until the callbacks have come. What the shelf was asked for shows
 * whether something was transferred or taken from the disk.
 */
#include "tests/packages/Device.h"

#include "engine/core/Digest.h"
#include "engine/io/ContentList.h"
#include "engine/io/Zip.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

#include <csignal>
#include <thread>

#include <sys/resource.h>
#include <unistd.h>

namespace {

// The bytes hardly repeat, so zips stay large, yet they are the same at each call, so a file
// published twice is unchanged. The result may be longer than `size` by part of a digest.
std::string noise(size_t size)
{
    std::string bytes;
    for (int i = 0; bytes.size() < size; ++i) bytes += Digest::sha256(std::to_string(i));
    return bytes;
}

TEST_F(PackagesTest, bringsAPackOnceAndKnowsItAfterARestart)
{
    publish("inbox", {{"ui/inbox.json", "{}"}, {"mail.png", "picture"}});
    restart();
    EXPECT_TRUE(downloads().needDownload(Type::SYSTEM, "inbox"));
    EXPECT_EQ(downloads().getResDownloadState(Type::SYSTEM, "inbox"), "downloading");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(content("inbox/mail.png"), "picture");
    EXPECT_EQ(fetch("inbox"), "+");
    // The version file and the zip; the second fetch added nothing.
    EXPECT_EQ(shelf.asked.size(), 2u) << "asked the server again in the same run";

    restart();
    EXPECT_FALSE(downloads().needDownload(Type::SYSTEM, "inbox"));
    EXPECT_EQ(downloads().getResDownloadState(Type::SYSTEM, "inbox"), "ready");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(shelf.asked.size(), 1u) << "more than the version file was fetched";

    Files::removePath(home + "/packages/inbox"); // as systems do when the disk is full
    restart();
    EXPECT_FALSE(downloads().checkFileDownloadEnd(Type::SYSTEM, "inbox"));
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(content("inbox/mail.png"), "picture");
}

TEST_F(PackagesTest, bringsAPackAgainWhoseFilesAreNotWhatCame)
{
    // The empty file makes sure that a length of zero is not taken for a missing file.
    Content files = {{"ui/inbox.json", "{}"}, {"mail.png", "picture"}, {"empty", ""}};
    publish("inbox", files);
    restart();
    fetch("inbox");
    std::string inbox = home + "/packages/inbox/", version;
    // The version file's name is not fixed, so it is looked up on the disk.
    for (const std::string& name : Files::listPath(inbox + "z_version")) version = "z_version/" + name;

    // Restarts, fetches, and checks that a zip was asked for exactly when needDownload() said so.
    // It leaves the pack whole, so each damage below starts from a good one.
    auto isBroughtAgain = [&] {
        restart();
        bool isNeeded = downloads().needDownload(Type::SYSTEM, "inbox");
        EXPECT_EQ(fetch("inbox"), "+");
        EXPECT_EQ(zips(), isNeeded ? "inbox" : "");
        for (const auto& [name, text] : files) EXPECT_EQ(content("inbox/" + name), text);
        return isNeeded;
    };
    EXPECT_FALSE(isBroughtAgain());
    for (const std::string& name : {std::string("mail.png"), std::string("ui/inbox.json"), version}) {
        // "PICTURE" is as long as "picture", so for mail.png the size alone would not show the
        // change.
        for (const char* state : {"", "garbage", "PICTURE"}) {
            Files::writePath(inbox + name, state);
            EXPECT_TRUE(isBroughtAgain()) << name << " is " << state;
        }
        Files::removePath(inbox + name);
        EXPECT_TRUE(isBroughtAgain()) << name << " is missing";
    }

    // The right content written anew must not cost a download, though the file's times have
    // changed.
    Files::writePath(inbox + "mail.png", "picture"); // as a backup does
    EXPECT_FALSE(isBroughtAgain());
    // The disk has lost what was written, without a trace in the file's times.
    Files::writePath(inbox + "mail.png", "PICTURE");
    // Sealed like this, the wrong content passes as good at the next start; only after doubt()
    // does the start after that find it and bring the pack again.
    ContentList::seal(inbox + "mail.png");
    restart();
    EXPECT_FALSE(downloads().needDownload(Type::SYSTEM, "inbox"));
    ContentList::doubt("inbox/mail.png");
    EXPECT_TRUE(isBroughtAgain());
}

TEST_F(PackagesTest, updatesByDifferenceAndFallsBackToAllOfIt)
{
    std::string large = noise(50000);
    publish("store", {{"large", large}, {"small", "old"}});
    restart();
    // The size of the full package, against which the difference is measured.
    double all = downloads().getResZipSize(Type::SYSTEM, "store");
    fetch("store");

    publish("store", {{"large", large}, {"small", "new"}});
    restart();
    EXPECT_TRUE(downloads().needDownload(Type::SYSTEM, "store"));
    EXPECT_LT(downloads().getResZipSize(Type::SYSTEM, "store"), all / 10);
    EXPECT_EQ(fetch("store"), "+");
    EXPECT_EQ(content("store/small") + content("store/large"), "new" + large);

    publish("store", {{"large", large}, {"small", "newest"}});
    restart();
    // The three faults use up the attempt with the difference, so the fourth transfer brings the
    // full package.
    plan("store", "broken", 3); // one attempt of the queue is three of the transfer
    EXPECT_EQ(fetch("store"), "+");
    EXPECT_EQ(content("store/small"), "newest");
    EXPECT_EQ(zips(), "store store store store");
    // Compares the lengths of names, not of files: the name of a difference is longer than that of
    // the full package. The third from the end is a difference, the last the full one.
    EXPECT_GT(shelf.asked[shelf.asked.size() - 3].size(), shelf.asked.back().size()) << "no full package";
}

TEST_F(PackagesTest, leavesNothingOfAPackThatIsNotWhatItShouldBe)
{
    publish("inbox", {{"file", "good"}});
    for (const char* fault : {"forged", "broken", "missing"}) {
        restart();
        // Enough for both attempts of the queue, three transfers each, so the request fails and no
        // fault is left for the fetch after the loop.
        plan("inbox", fault, 6);
        EXPECT_EQ(fetch("inbox"), "-") << fault;
        EXPECT_EQ(downloads().getResDownloadState(Type::SYSTEM, "inbox"), "failed") << fault;
        EXPECT_TRUE(Files::listPath(home + "/packages").empty()) << fault;
        EXPECT_TRUE(Files::listPath(home + "/arriving").empty()) << fault;
    }
    EXPECT_EQ(fetch("inbox"), "+") << "a new request tries again";
}

TEST_F(PackagesTest, refusesAHostileZipAlsoWithItsDigest)
{
    // Only the source file's path has ".." replaced; the name in the zip keeps it. The digest is
    // published with the zip and matches, so the refusal must come from the name.
    publish("inbox", {{"../../../evil", "1"}, {"file", "good"}});
    restart();
    EXPECT_EQ(fetch("inbox"), "-");
    // Searches the whole device. Under "sources" lies the file that publish() wrote itself.
    for (const std::string& name : Files::listPath(folder))
        EXPECT_TRUE(name.find("evil") == name.npos || name.starts_with("sources")) << name;
    EXPECT_EQ(content("inbox/file"), "missing");
}

TEST_F(PackagesTest, goesOnWithTheOldPackWhileTheDiskIsFull)
{
    publish("inbox", {{"file", "old"}});
    restart();
    fetch("inbox");
    publish("inbox", {{"file", "new"}, {"large", noise(400000)}});
    restart();

    // A limit on file size stands in for the full disk: writing past 200,000 bytes fails, and the
    // new "large" has 400,000.
    rlimit before{}, full{200000, RLIM_INFINITY};
    // By default this signal ends the process; ignored, it leaves the write to fail with an error.
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    // The hard limit stays as it was, since an ordinary process can't raise it again once lowered.
    full.rlim_max = before.rlim_max;
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_EQ(fetch("inbox"), "-");
    // Lifted before the checks, so the second fetch in the same run can succeed.
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_EQ(content("inbox/file"), "old");
    EXPECT_EQ(fetch("inbox"), "+");
    EXPECT_EQ(content("inbox/file"), "new");
}

/// Kills this process as soon as something arrives in the folder, where an older pack lies.
void killOnceFilled(const std::string& folder)
{
    // Creates the folder and counts as one of the four entries, so the kill comes once three more
    // have arrived.
    Files::writePath(folder + "/old", "");
    std::thread([folder] {
        while (Files::listPath(folder).size() < 4) std::this_thread::yield();
        // SIGKILL can't be caught, so no destructor or cleanup gets to run.
        kill(getpid(), SIGKILL);
    }).detach();
}

// The parameter is the folder below `home` whose filling triggers the kill.
class KilledTest : public PackagesTest, public testing::WithParamInterface<const char*> {};

TEST_P(KilledTest, leavesAPackThatTheNextStartMends)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe"; // the statement runs in a process of its own
    Content files;
    for (int i = 0; i < 300; ++i) files["file" + std::to_string(i)] = noise(5000);
    publish("large", files);
    restart();
    // The child process runs this test from its beginning, and its fixture reads the variable when
    // built. It thus works in "killed" and leaves the parent's files alone.
    setenv("PACKAGES_FOLDER", (folder + "/killed").c_str(), 1);
    // pause() keeps the child from ending by itself should the fetch be over before the kill.
    EXPECT_EXIT((killOnceFilled(home + GetParam()), fetch("large"), pause()),
                testing::KilledBySignal(SIGKILL), "");
    // Otherwise later fixtures in this process would use the same folder.
    unsetenv("PACKAGES_FOLDER");

    // The parent goes on with the disk that the killed child left behind.
    home = folder + "/killed/home";
    Files::setHome(home);
    restart();
    size_t arrived = Files::listPath(home + GetParam()).size();
    EXPECT_GE(arrived, 4u);
    // Either all 300 files had arrived, or the pack must not count as complete.
    EXPECT_TRUE(arrived >= files.size() || !downloads().checkFileDownloadEnd(Type::SYSTEM, "large"));
    EXPECT_EQ(fetch("large"), "+");
    for (const auto& [name, text] : files) EXPECT_EQ(content("large/" + name), text);
    EXPECT_TRUE(Files::listPath(home + "/arriving").empty());
}

INSTANTIATE_TEST_SUITE_P(WhileUnpacking, KilledTest, testing::Values("/arriving"));
INSTANTIATE_TEST_SUITE_P(WhileMovingIntoPlace, KilledTest, testing::Values("/packages/large"));

TEST_F(PackagesTest, servesFiveAtOnceInTheOrderOfThePriorities)
{
    for (const char* key : {"a", "b", "c", "d", "e", "f", "g", "language", "preload"})
        publish(key, {{"file", key}},
                key == std::string("language") ? Value{{"language", "de"}} : Value::table());
    publish(Type::THEME, "12002", {{"file", "theme"}});
    restart();
    // Slow transfers keep all five places taken while the later requests line up.
    for (const char* key : {"a", "b", "c", "d", "e"}) plan(key, "slow");
    DOWNLOAD_RES_PARAM preload{Type::SYSTEM, "preload"};
    downloads().preloadRes(preload);
    downloads().downloadAllLanguageRes("de");
    frames(1);
    EXPECT_EQ(zips(), "preload language") << "one at a time, when nothing else runs";

    for (const char* key : {"a", "b", "c", "d", "e", "f"}) downloads().download(Type::SYSTEM, key);
    frames(1);
    // "f" is the sixth and has to wait.
    EXPECT_EQ(zips(), "preload language a b c d e");
    downloads().download(Type::THEME, 12002); // themes go before features
    downloads().downloadRes({Type::SYSTEM, "g", {}, {}, {}, "", false, DOWNLOAD_PRIORITY::ENTRANCE});
    frames(10);
    // As places become free, the entrance request "g" goes first, then the theme, then "f", though
    // they were asked for in the opposite order.
    EXPECT_EQ(zips(), "preload language a b c d e g theme12002 f");
}

TEST_F(PackagesTest, whatWasMissingIsThereOnceItsPackHasCome)
{
    publish("late", {{"ui/hall.json", R"([{"name": "hall"}, {"type": "MRNode", "name": "root"}])"}});
    restart();
    // The failed lookup must not be remembered, or the same call would still find no root after
    // the download.
    EXPECT_FALSE(CreatorUITools::getInstance().createUi("late/ui/hall")->find("root"));
    EXPECT_EQ(fetch("late"), "+");
    EXPECT_TRUE(CreatorUITools::getInstance().createUi("late/ui/hall")->find("root"));
}

TEST_F(PackagesTest, aFailedPackWaitsForAllThatIsMoreUrgent)
{
    for (const char* key : {"bad", "slow1", "slow2", "late"}) publish(key, {{"file", key}});
    restart();
    std::string message;
    // Takes the place of the error popup to catch its message. It writes to a local variable, so
    // no such popup may be opened after this test.
    PopupController::getInstance().mergePopupConfig("download_error_pop",
                                                    {[&](const std::string&, const Value& data) {
                                                        message = data["msg"].text();
                                                        return nullptr;
                                                    }});
    // Just one attempt of the queue fails, with its three transfers; the next would succeed.
    plan("bad", "missing", 3);
    plan("slow1", "slow");
    plan("slow2", "slow");
    for (const char* key : {"bad", "slow1", "slow2"}) downloads().download(Type::SYSTEM, key);
    frames(5);
    EXPECT_EQ(zips(), "bad slow1 slow2 bad bad") << "a second attempt beside two others";
    EXPECT_EQ(message, "errorCode: 404, theTagName: ");
    downloads().download(Type::SYSTEM, "late");
    frames(10);
    // "late" was asked for after the failure but still goes before the second attempt for "bad".
    EXPECT_EQ(zips(), "bad slow1 slow2 bad bad late bad");
    EXPECT_EQ(content("bad/file"), "bad");
}

} // namespace
