/*
 * Checks the store of server data, whose tables are reached by dotted paths. Reading gives the
 * stored table itself or a default, writing creates the tables on the way, and merging changes a
 * table that has to exist already.
 */
#include "src/Model/DataCenter.h"
#include "engine/core/Json.h"
#include "engine/core/Singles.h"

#include <gtest/gtest.h>

namespace {

class DataCenterTest : public testing::Test {
protected:
    ~DataCenterTest() override { Singles::endAll(); }

    static Value parsed(const char* text) { return json::parse(text).value; }
    static std::string stored(const char* path) { return json::write(DataCenter::get(path)); }
};

TEST_F(DataCenterTest, readsTheStoredTableOrTheDefault)
{
    DataCenter::updateUserData(parsed(R"({"vip":{"level":3},"muted":false,"list":[5,6]})"));
    // What `get` returns is the stored table and no copy, so this write shows up in the next read.
    DataCenter::get("user.vip").set("level", 4);
    EXPECT_EQ(DataCenter::get("user.vip.level").number(), 4);
    // A stored false reads like a missing value and gives the default.
    EXPECT_EQ(DataCenter::get("user.muted", "default").text(), "default");
    // Lists count from 1, so 2 is the second item.
    EXPECT_EQ(DataCenter::get("user.list.2").number(), 6);
    EXPECT_EQ(DataCenter::get("user.vip.level.deeper", 7).number(), 7);
    EXPECT_EQ(DataCenter::get("nowhere.at.all", 7).number(), 7);
}

TEST_F(DataCenterTest, writingMakesTheTablesOnTheWay)
{
    // With the last argument true, nothing is written where the tables on the way are missing.
    DataCenter::set("extra.a.1.c", 5, true);
    EXPECT_EQ(stored("extra"), "{}");
    DataCenter::set("extra.a.1.c", 5);
    EXPECT_EQ(stored("extra"), R"({"a":{"1":{"c":5}}})");
    DataCenter::set("extra.a.1.c", nullptr);
    EXPECT_EQ(stored("extra"), R"({"a":{"1":{}}})");
    DataCenter::set("extra.a", 2e9); // as the server has told it
    // The number at `a` can't hold a key, so a table takes its place.
    DataCenter::set("extra.a.b", 5);
    EXPECT_EQ(stored("extra"), R"({"a":{"b":5}})");
    // The first name has to be one of the six roots; no new root is made.
    DataCenter::set("unknown.a", 5);
    EXPECT_EQ(DataCenter::roots().count(), 6u);
}

TEST_F(DataCenterTest, merges)
{
    // Tables merge key by key at depth, a number and a table replace each other, and lists merge
    // by position, so [9] changes just the first item.
    const struct {
        const char *into, *data, *result;
    } cases[] = {
        {R"({"a":{"y":2},"b":3})", R"({"a":{"x":1}})", R"({"a":{"y":2,"x":1},"b":3})"},
        {R"({"a":{"x":1}})", R"({"a":5})", R"({"a":5})"},
        {R"({"a":5})", R"({"a":{"x":1}})", R"({"a":{"x":1}})"},
        {R"([1,2,3])", R"([9])", R"([9,2,3])"},
    };
    for (const auto& c : cases) {
        DataCenter::set("user.block", parsed(c.into));
        DataCenter::mergeAt("user.block", parsed(c.data));
        EXPECT_EQ(stored("user.block"), c.result);
    }
}

TEST_F(DataCenterTest, aMergeIntoAMissingTableIsLost)
{
    // There is no table here to merge into and none is made, whereas the root `user` exists from
    // the start and takes the data.
    DataCenter::mergeAt("user.club_user", parsed(R"({"a":1})"));
    DataCenter::mergeInto(DataCenter::get("user.smash"), parsed(R"({"a":1})"));
    EXPECT_EQ(stored("user"), "{}");
    DataCenter::mergeUser(parsed(R"({"a":1})"));
    EXPECT_EQ(stored("user"), R"({"a":1})");
}

} // namespace
