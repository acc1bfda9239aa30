/*
 * Checks what the app relies on from its platform: stored texts, device ids, credentials and
 * simulated services. The objects behind them are shared, so the fixture ends them all and picks a
 * home folder before each test. A test that restarts with the same home plays a new launch on the
 * same device, and what it then reads can only have come from disk. A new folder stands for a new
 * device.
 */
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "platform/Credentials.h"
#include "platform/Device.h"
#include "platform/SqlStore.h"
#include "platform/sdk/SdkSimulator.h"

#include <gtest/gtest.h>

#include <sys/stat.h>

namespace {

class PlatformTest : public testing::Test {
protected:
    PlatformTest() { restart(Files::temporaryFolder("platform")); }
    ~PlatformTest() override
    {
        // The restart comes first because it ends the shared Device. The one made after it is set
        // to android, which is what later tests start from.
        restart("");
        Device::shared().use("android");
    }
    void restart(const std::string& home)
    {
        // The shared objects end while the old home is still set, so one that writes as it ends
        // would not write into the new folder.
        Singles::endAll();
        Files::setHome(home);
    }
};

TEST_F(PlatformTest, keepsTheTextsOfEachNamedStoreApart)
{
    SqlStore::shared().sqliteCreateTable("slots.db");
    // The quote in the key would break a statement that was put together as plain text. The same
    // key goes into two stores with different texts to show that they do not mix.
    SqlStore::shared().sqliteSetValueForKey("a'b", "{\"n\":1}", "slots.db");
    SqlStore::shared().sqliteSetValueForKey("a'b", "", "dizirarar.db");
    restart(Files::home());
    EXPECT_EQ(SqlStore::shared().sqliteGetValueForKey("a'b", "slots.db"), "{\"n\":1}");
    // An empty text that was stored is a value; only a key that was never written gives nullopt.
    EXPECT_EQ(SqlStore::shared().sqliteGetValueForKey("a'b", "dizirarar.db"), "");
    EXPECT_EQ(SqlStore::shared().sqliteGetValueForKey("never", "slots.db"), std::nullopt);
    // A name may not be empty, climb out of its folder or be an absolute path.
    for (const char* name : {"", "../slots.db", "/tmp/slots.db"})
        EXPECT_THROW(SqlStore::shared().sqliteCreateTable(name), std::invalid_argument) << name;
}

TEST_F(PlatformTest, keepsTheDevicesIdsForItsLife)
{
    Random::seed(1);
    std::string id = Device::shared().id(), advertising = Device::shared().advertisingId();
    EXPECT_NE(id, advertising);
    restart(Files::home());
    // The build may change on the same home, but the id must not.
    Device::shared().use("ios");
    EXPECT_EQ(Device::shared().id(), id);
    // Another home with the same seed as at the start must give another id, so the id cannot be
    // drawn from the seeded Random alone.
    restart(Files::temporaryFolder("another device"));
    Random::seed(1);
    EXPECT_NE(Device::shared().id(), id) << "the id can be guessed from the seed";
}

TEST_F(PlatformTest, aStoreBuildIsExactlyOneOfThem)
{
    Device& device = Device::shared();
    for (const char* name : {"android", "ios", "amazon", "samsung", "samsung_cloud", "aptoide", "huawei",
                             "chromeos", "facebook", "web", "windows_store", "mac"}) {
        device.use(name);
        // Each answer counts as 0 or 1, so the sum is 1 exactly when one build matches and no two
        // overlap.
        int builds = device.isAndroid() + device.isIOS() + device.isAmazon() + device.isSamsung() +
                     device.isSamsungCloud() + device.isAptoide() + device.isHuawei() + device.isChromeOS() +
                     device.isFacebook() + device.isWeb() + device.isWinRT() + device.isMac();
        EXPECT_EQ(builds, 1) << name;
    }
    EXPECT_THROW(device.use("toaster"), std::invalid_argument);
}

TEST_F(PlatformTest, showsCredentialsToTheirOwnerOnly)
{
    std::string path = Files::inHome("credentials/login");
    // The file is there before the credentials are written. Permissions given only on creation
    // would leave this one as open as it was.
    Files::writePath(path, "from a time when all could read it");
    ASSERT_TRUE(Credentials::write("login", "secret"));
    struct stat state;
    // The test ends here on failure, because state would hold no usable values.
    ASSERT_EQ(stat(path.c_str(), &state), 0);
    // The mask drops the file type and keeps the permission bits; 0600 lets the owner read and
    // write and nobody else.
    EXPECT_EQ(state.st_mode & 0777, 0600u);
    EXPECT_EQ(Credentials::read("login"), "secret");
    // Writing an empty text removes the entry, and the home folder is left with nothing in it.
    EXPECT_TRUE(Credentials::write("login", ""));
    EXPECT_EQ(Credentials::read("login"), "");
    EXPECT_EQ(Files::listPath(Files::home()).size(), 0u);
}

TEST_F(PlatformTest, simulatedServicesAnswerLaterAndAsTheyAreTold)
{
    SdkSimulator billing;
    billing.setReply("buy", Value::function([](const Value& arguments) { return arguments["product"]; }));
    billing.setMood("restore", SdkSimulator::Mood::Fail);
    billing.setMood("query", SdkSimulator::Mood::Silent);
    std::string told;
    auto note = [&](bool succeeded, const Value& data) {
        told += (succeeded ? "yes " : "no ") + data.text() + ";";
    };
    for (const char* operation : {"buy", "restore", "query"})
        billing.call(operation, {{"product", "coins"}}, note);
    // No service answers inside the call. The answers come with the next update: buy returns its
    // product, restore fails with no data and query stays silent.
    EXPECT_EQ(told, "");
    Scheduler::shared().update(1 / 60.0);
    EXPECT_EQ(told, "yes coins;no ;");
    // query was called last, so it is the one at the back. A silent call can still be answered by
    // hand.
    billing.calls().back().answer(true, "late");
    EXPECT_EQ(told, "yes coins;no ;yes late;");
    billing.setMood(SdkSimulator::Mood::Succeed);
}

TEST_F(PlatformTest, recordsCallsWithoutTheirSecrets)
{
    SdkSimulator& push = SdkSimulator::of(Sdk::Kind::Push);
    // Fields are masked by name at any depth, also inside lists. A field named just token is kept,
    // while fcm_token, pushToken and credential are not.
    Value arguments = json::parse(R"({"token":"abc123","rows":[{"fcm_token":"s","pushToken":"s"}],
                                      "user":{"credential":"s","id":7}})")
                          .value;
    Sdk::of(Sdk::Kind::Push).call("register", arguments);
    EXPECT_EQ(
        json::write(push.calls().back().arguments),
        R"({"token":"abc123","rows":[{"fcm_token":"***","pushToken":"***"}],"user":{"credential":"***","id":7}})");
    // Only the record is masked; the caller's own value keeps its text.
    EXPECT_EQ(arguments.at("user.credential").text(), "s");
}

} // namespace
