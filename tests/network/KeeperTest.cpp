/*
 * Feeds replies through ReplyOrder and SystemController as JSON and compares what DataCenter then
 * holds under "user" with the expected text. The cases settle when a kept block is merged and when
 * it is replaced, how late and held-back replies are treated, and which direct writes to a block
 * count as errors. Each test starts from the test_shelf block that the constructor's login stores,
 * and ends all singles afterwards so that no state passes to the next.
 */
#include "src/Network/Keeper.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "src/Model/DataCenter.h"
#include "src/Network/ReplyOrder.h"
#include "src/Network/SystemController.h"

#include <gtest/gtest.h>

namespace {

// The field row is replaced as a whole wherever it is told, and a "tidy" reply replaces the entire
// block; other tables in it are merged.
const KeptBlock shelf{"test_shelf", {.wholeFields = {"row"}, .wholeIn = {"tidy"}}};

class KeeperTest : public testing::Test {
protected:
    KeeperTest()
    {
        hear("login", R"({"test_shelf": {"end": 1, "books": {"a": 1, "b": [1, 2]}, "row": {"x": 1}}})");
    }
    ~KeeperTest() override { Singles::endAll(); }

    static void hear(const char* command, const std::string& message)
    {
        Value fields = json::parse(message).value;
        // The order counts: ReplyOrder sees the fields first, and a reply it finds late must leave
        // the stored block unchanged.
        ReplyOrder::getInstance().take(command, fields);
        SystemController::getInstance().oncmd(command, fields);
    }
    static std::string stored(const char* path) { return json::write(DataCenter::get(path)); }
};

TEST_F(KeeperTest, mergesWhatIsToldUnlessItIsWhole)
{
    // Told {"books":{"b":[3]}}, the shelf keeps a and gets the new list for b, since lists are not
    // merged. An empty table empties books, a bare 5 for the block changes nothing, and false
    // removes it.
    const struct {
        const char *command, *told, *stored;
    } cases[] = {
        {"news", R"({})", R"({"end":1,"books":{"a":1,"b":[1,2]},"row":{"x":1}})"},
        {"news", R"({"books":{"b":[3]}})", R"({"end":1,"books":{"a":1,"b":[3]},"row":{"x":1}})"},
        {"news", R"({"books":{}})", R"({"end":1,"books":{},"row":{"x":1}})"},
        {"news", R"({"row":{"y":2}})", R"({"end":1,"books":{"a":1,"b":[1,2]},"row":{"y":2}})"},
        {"news", R"({"end":1,"books":7})", R"({"end":1,"books":7,"row":{"x":1}})"},
        {"tidy", R"({"row":5})", R"({"row":5})"},
        {"news", "5", R"({"end":1,"books":{"a":1,"b":[1,2]},"row":{"x":1}})"},
        {"news", "false", "null"},
    };
    Value before = DataCenter::get("user.test_shelf").deepCopy();
    for (const auto& [command, told, after] : cases) {
        // Puts the same starting block back, so no case builds on the one before.
        Keeper::replace({{"test_shelf", before}});
        hear(command, std::string(R"({"test_shelf": )") + told + "}");
        EXPECT_EQ(stored("user.test_shelf"), after) << command << " " << told;
    }
}

TEST_F(KeeperTest, keepsEventsStatesByTheirIds)
{
    KeptBlock("activity_data.7", {.wholeIn = {"test_move"}});
    hear("keepalive", R"({"activity_data": {"7": {"a": 1, "b": 2}, "8": {"a": 1}}})");
    // Merging changes a to 3 and keeps b at 2; delta_token is not an event's state and must not be
    // stored.
    hear("any_move", R"({"activity_data": {"7": {"a": 3}, "delta_token": 5}})");
    EXPECT_EQ(stored("user.activity_data"), R"({"7":{"a":3,"b":2},"8":{"a":1}})");
    hear("batch_spin", R"({"list": [{"activity_data_updated": {"7": {"a": 4}}}]})");
    EXPECT_EQ(stored("user.activity_data"), R"({"7":{"a":4},"8":{"a":1}})");
    // With is_level_up a keepalive adds event 9 and keeps the others. The one below, without it,
    // names only 8, and so 7 and 9 go.
    hear("keepalive", R"({"is_level_up": 1, "activity_data": {"9": {"a": 1}}})");
    EXPECT_EQ(stored("user.activity_data"), R"({"7":{"a":4},"8":{"a":1},"9":{"a":1}})");
    hear("keepalive", R"({"activity_data_updated": {"8": {"a": 2}}})");
    EXPECT_EQ(stored("user.activity_data"), R"({"8":{"a":2}})");
}

TEST_F(KeeperTest, passesOverWhatIsLateAndWaitsForWhatIsHeldBack)
{
    hear("news", R"({"reply_no": 5, "test_shelf": {"row": 5}})");
    hear("news", R"({"reply_no": 4, "test_shelf": {"row": 4}})");
    EXPECT_EQ(stored("user.test_shelf.row"), "5");
    // From here a test_move reply is left unstored until Keeper::take hands its fields over.
    Keeper::holdBack("test_move");
    hear("test_move", R"({"reply_no": 6, "test_shelf": {"row": 6}})");
    EXPECT_EQ(stored("user.test_shelf.row"), "5");
    Keeper::take("test_move", {{"test_shelf", {{"row", 6}}}});
    EXPECT_EQ(stored("user.test_shelf.row"), "6");
}

TEST_F(KeeperTest, nobodyElseStoresABlock)
{
    // The variable may share its name with the namespace, because a name before :: is looked up
    // among namespaces and types only.
    int errors = errors::count();
    DataCenter::set("user.test_shelf.row", 1); // a mark of the client
    DataCenter::set("user.test_shelf", {});
    EXPECT_EQ(errors::count(), errors);
    DataCenter::set("user.test_shelf", {{"row", 1}});
    DataCenter::set("user.activity_data.7", {{"a", 1}});
    EXPECT_EQ(errors::count(), errors + 2);
}

} // namespace
