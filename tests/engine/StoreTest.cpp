/*
 * Checks that a key-value store kept in an SQLite file survives restarts, a lock held elsewhere, a
 * kill and damage to its file. A test writes through Store::shared(), calls restart(), and reads
 * again, so what it then sees must have come from store.db in the home folder. The damage tests go
 * round the store: they end it, change the bytes of its file and open it again.
 */
#include "engine/io/Store.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"

#include <gtest/gtest.h>

#include <sqlite3.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <thread>

namespace {

// Gives each test a temporary home of its own, and ends the singletons again when the test is
// over.
class StoreTest : public testing::Test {
protected:
    StoreTest() { restart(Files::temporaryFolder("store")); }
    ~StoreTest() override { restart(""); }

    // Stands in for a new run of the program. The singletons end first, while the old home is
    // still set; the next Store::shared() then opens the file under the new one.
    void restart(const std::string& home)
    {
        Singles::endAll();
        Files::setHome(home);
    }
};

TEST_F(StoreTest, keepsValuesAndTheirTypesOverARestart)
{
    // This is 2^53 - 1, near the limit up to which a double holds each whole number exactly. A
    // store that kept a rounded or shortened number would fail here.
    Store::shared().set("coins", 9007199254740991);
    Store::shared().set("bet", 0.1);
    Store::shared().set("code", "0012");
    Store::shared().set("on", true);
    Store::shared().set("gone", 1);
    // Setting nullptr removes the entry, so the read after the restart gets its fallback 7 and not
    // the 1 from before.
    Store::shared().set("gone", nullptr);
    // As a key with a quote and a statement in it, this would break SQL that is put together from
    // text.
    Store::shared().set("'; drop table entries; --", "x");
    restart(Files::home());
    Store& store = Store::shared();
    EXPECT_EQ(store.integer("coins"), 9007199254740991);
    EXPECT_EQ(store.number("bet"), 0.1);
    EXPECT_EQ(store.text("code"), "0012");
    EXPECT_EQ(store.integer("code"), 12);
    EXPECT_TRUE(store.boolean("on"));
    EXPECT_EQ(store.integer("on"), 1);
    EXPECT_EQ(store.integer("gone", 7), 7);
    EXPECT_EQ(store.text("never", "none"), "none");
    EXPECT_EQ(store.text("'; drop table entries; --"), "x");
}

TEST_F(StoreTest, waitsAtTheStartUntilAnotherGameHasWritten)
{
    Store::shared().set("device", "an id that opens an account");
    restart(Files::home());
    sqlite3* other = nullptr;
    sqlite3_open(Files::inHome("store.db").c_str(), &other);
    // "begin immediate" takes SQLite's write lock at once and not at the first write, so the store
    // meets a locked file when it starts below.
    ASSERT_EQ(sqlite3_exec(other, "pragma journal_mode = wal; begin immediate", nullptr, nullptr, nullptr),
              0);
    // Closing the connection rolls its transaction back and frees the lock after 600 ms. The
    // jthread joins when the test's body ends, so it cannot outlive the test.
    std::jthread end([other] {
        std::this_thread::sleep_for(std::chrono::milliseconds(600));
        sqlite3_close(other);
    });
    EXPECT_EQ(Store::shared().text("device"), "an id that opens an account");
}

TEST_F(StoreTest, isClosedToOtherUsersFromTheNextStart)
{
    Store::shared().set("device", "an id that opens an account");
    using std::filesystem::perms, std::filesystem::status;
    // The rights are widened first, so that the next start has something to narrow.
    std::filesystem::permissions(Files::home(), perms(0755));
    std::filesystem::permissions(Files::inHome("store.db"), perms(0666));
    restart(Files::home());
    EXPECT_EQ(status(Files::home()).permissions(), perms(0700));
    // This read opens the store, which must come before the loop: SQLite keeps the -wal and -shm
    // files beside an open database and usually removes them at the last close.
    EXPECT_NE(Store::shared().text("device"), "");
    for (const char* file : {"store.db", "store.db-wal", "store.db-shm"})
        EXPECT_EQ(status(Files::inHome(file)).permissions(), perms(0600)) << file;

    std::string home = Files::home();
    // Sets the rights of the home, starts with the given name for a folder, and tells which rights
    // the home has afterwards.
    auto rightsAfterAStart = [&](const std::string& folder, int rights) {
        std::filesystem::permissions(home, perms(rights));
        restart(folder);
        return status(home).permissions();
    };
    EXPECT_EQ(rightsAfterAStart(home, 01777), perms(01777)) << "others write there";
    auto place = std::filesystem::current_path();
    // "." means the home only while it is the current folder. That folder belongs to the whole
    // process, so it is put back below for the tests that follow.
    std::filesystem::current_path(home);
    EXPECT_EQ(rightsAfterAStart(".", 0755), perms(0755)) << "the player has named it";
    std::filesystem::current_path(place);
}

TEST_F(StoreTest, hasWhatWasSetBeforeAKill)
{
    // The block runs in a child process, and SIGKILL lets no destructor or flush run there. The
    // parent can therefore find key299, the last one set, only if set() had already handed it to
    // the file.
    EXPECT_EXIT(
        {
            for (int i = 0; i < 300; ++i) Store::shared().set("key" + std::to_string(i), i);
            raise(SIGKILL);
        },
        testing::KilledBySignal(SIGKILL), "");
    EXPECT_EQ(Store::shared().integer("key299"), 299);
}

/// As many entries as a player has after some months, among them long ones.
void fill(Store& store)
{
    // Every fiftieth text has 9000 characters, more than a page of 4096 bytes, so it spreads over
    // several pages. The letter follows from the number: key27 is 60 times 'b', as 27 % 26 is 1.
    for (int i = 0; i < 900; ++i)
        store.set("key" + std::to_string(i),
                  std::string(i % 50 == 0 ? 9000 : 60, static_cast<char>('a' + i % 26)));
}

// Compares whole texts with those of fill(), so a shortened or mixed up value does not count as
// kept.
int countKept(Store& store)
{
    int kept = 0;
    for (int i = 0; i < 900; ++i) {
        std::string text = store.text("key" + std::to_string(i));
        kept += text == std::string(i % 50 == 0 ? 9000 : 60, static_cast<char>('a' + i % 26));
    }
    return kept;
}

TEST_F(StoreTest, keepsWhatCanBeReadOfADamagedFile)
{
    // SQLite's usual page size, which the places of the damage below are reckoned in.
    constexpr size_t kPage = 4096;
    struct Case {
        const char* what;
        size_t from, size; // bytes that are overwritten
        int least;         // entries that must be kept
    } cases[] = {
        {"its first page", 0, kPage, 900},
        {"the page that leads to all others", kPage, kPage, 880},
        {"some pages in the middle", 20 * kPage, 3 * kPage, 780},
        {"half a page", 30 * kPage, kPage / 2, 860},
    };
    for (const Case& c : cases) {
        restart(Files::temporaryFolder("damaged store"));
        fill(Store::shared());
        // These 300 entries are written and removed again, so their remains may still lie in freed
        // pages. A rescue that gathers whatever looks like an entry would bring them back.
        for (int i = 0; i < 900; i += 3)
            Store::shared().set("old" + std::to_string(i), std::string(500, 'o'));
        for (int i = 0; i < 900; i += 3) Store::shared().set("old" + std::to_string(i), nullptr);
        restart(Files::home());
        Store::shared();
        std::string path = Files::inHome("store.db");
        // SQLite moves its log into the main file when the last connection closes, so the store
        // has to end before the file is read and overwritten.
        Singles::endAll();
        std::string whole = Files::readPath(path).value(), damaged = whole;
        // The farthest damage ends at page 30.5, so each case hits bytes that exist.
        ASSERT_GT(whole.size(), 40 * kPage);
        // As many bytes go in as come out, so the pages behind the damage keep their places.
        damaged.replace(c.from, c.size, std::string(c.size, '\x5a'));
        Files::writePath(path, damaged);

        EXPECT_GE(countKept(Store::shared()), c.least) << c.what;
        EXPECT_EQ(Store::shared().text("old3"), "") << c.what << ": a removed entry came back";
        std::string aside = Files::readPath(path + ".damaged").value_or("");
        // Compared from the second page on, which leaves the first page free to differ.
        EXPECT_TRUE(aside.ends_with(damaged.substr(kPage))) << c.what << ": the damaged file is not kept";
        Store::shared().set("key7", "new");
        restart(Files::home());
        EXPECT_EQ(Store::shared().text("key7"), "new") << c.what;
        // A second damaged file would mean that the rescued store was itself found broken at the
        // next start.
        EXPECT_FALSE(Files::readPath(path + ".damaged2")) << c.what << ": it was replaced twice";
    }
}

TEST_F(StoreTest, beginsAnewWhenNothingOfItsFileCanBeRead)
{
    // One content has no SQLite header, the other has a right one with rubbish behind it. The
    // length 16 is given because the header ends in a zero byte, at which a plain C string would
    // stop.
    for (const std::string& content :
         {std::string(5000, 'x'), std::string("SQLite format 3\0", 16) + std::string(9000, '\xff')}) {
        restart(Files::temporaryFolder("lost store"));
        Files::writePath(Files::inHome("store.db"), content);
        Store::shared().set("music", 0);
        restart(Files::home());
        // The fallback 1 differs from the stored 0, so a lost entry would show.
        EXPECT_EQ(Store::shared().integer("music", 1), 0);
        EXPECT_TRUE(Files::readPath(Files::inHome("store.db.damaged")) == content);
    }
}

} // namespace
