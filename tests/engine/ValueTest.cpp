/*
 * Pins down how the Value type behaves as table, list and number, and how JSON is read into it and
 * written from it. Most cases build a table, change it in an awkward order and compare its fields
 * or its JSON text.
 */
#include "engine/core/Value.h"
#include "engine/core/Json.h"

#include <cmath>
#include <gtest/gtest.h>

namespace {

Value parsed(const char* text)
{
    return json::parse(text).value;
}

// The operator [] tells the key "1" from the key 1, while at("1") prefers the text key and falls
// back to the number once the text key is removed.
TEST(Value, keepsTextKeysAndNumberKeysApart)
{
    Value table = Value::table();
    table.set("1", "text");
    table.set(1, "number");
    EXPECT_EQ(table["1"].text(), "text");
    EXPECT_EQ(table[1].text(), "number");
    EXPECT_EQ(table.at("1").text(), "text");
    table.set("1", nullptr);
    EXPECT_EQ(table.at("1").text(), "number");
}

TEST(Value, findsEveryFieldOfALargeTableAfterRemovals)
{
    Value table = Value::table();
    for (int i = 0; i < 2000; ++i) table.set("key number " + std::to_string(i), i);
    for (int i = 0; i < 2000; i += 2) table.set("key number " + std::to_string(i), nullptr);
    for (int i = 0; i < 500; ++i) table.set("late " + std::to_string(i), i);
    // 2000 fields less the 1000 even ones, plus 500 late ones. Lookups must still get past the
    // gaps that the removals left.
    EXPECT_EQ(table.count(), 1500u);
    for (int i = 0; i < 2000; ++i)
        EXPECT_EQ(table["key number " + std::to_string(i)].exists(), i % 2 == 1) << i;
    EXPECT_EQ(table["late 499"].integer(), 499);
}

TEST(Value, listsTakeInTheNumbersThatWereWrittenAhead)
{
    Value list = Value::table();
    list.set(3, "c");
    list.set(2, "b");
    // Places 3 and 2 are filled, but a list counts from 1 without gaps, so its length is 0 until
    // place 1 arrives and joins the other two to it.
    EXPECT_EQ(list.length(), 0u);
    list.set(1, "a");
    EXPECT_EQ(json::write(list), R"(["a","b","c"])");
    list.removeItem(1);
    EXPECT_EQ(json::write(list), R"(["b","c"])");
    list.removeItem(list.placeOf("c"));
    // The place of something missing must be one that removeItem() leaves alone.
    list.removeItem(list.placeOf("missing"));
    EXPECT_EQ(json::write(list), R"(["b"])");
}

// A place runs from 1 to the limit and a count from 0 to it, both ends included. Text, fractions,
// NAN and numbers outside give no place and the count 0.
TEST(Value, readsPlacesAndCountsOrNothing)
{
    for (const Value& stray :
         {Value(), Value("2"), Value(2.5), Value(-1), Value(10), Value(2e9), Value(NAN)}) {
        EXPECT_FALSE(stray.place(9)) << stray.toText();
        EXPECT_EQ(stray.countUpTo(9), 0) << stray.toText();
    }
    EXPECT_FALSE(Value(0).place(9));
    EXPECT_FALSE(Value(1).place(0));
    EXPECT_EQ(Value(9).place(9), 9);
    EXPECT_EQ(Value(9).countUpTo(9), 9);
    EXPECT_EQ(Value(-3).whole(-3, 3), -3);
}

TEST(Value, canBeChangedWhileItIsWalked)
{
    Value table = parsed(R"({"a":1,"b":2,"c":3,"d":4})");
    int seen = 0;
    // Each step removes the field it stands on. Four steps must still come, so the walk may not
    // skip a field when the table shrinks under it.
    for (const auto& [key, value] : table.fields()) {
        table.set(key, nullptr);
        ++seen;
    }
    EXPECT_EQ(seen, 4);
    EXPECT_TRUE(table.empty());
}

TEST(Value, deepCopySharesNothingAndKeepsItsOwnCircles)
{
    Value table = parsed(R"({"a":{"b":[1,2]}})");
    // The table now holds itself. A copy that followed this blindly would not end, and its "self"
    // must lead to the copy and not back to the original.
    table.set("self", table);
    Value copy = table.deepCopy();
    copy["a"]["b"].add(3);
    EXPECT_EQ(table["a"]["b"].length(), 2u);
    EXPECT_TRUE(copy["self"] == copy);
    table.set("self", nullptr);
    copy.set("self", nullptr);
}

TEST(Json, readsAndWritesBack)
{
    const char* const cases[] = {
        R"({"a":1,"b":[1,2,{"c":"\u00e4\n"}],"d":true})", "{}", "[1.5,-3,12345678901234]", R"("text")", "0.1",
    };
    // Compares two written forms and not the source text, as the writer may spell a character or
    // number differently from the input.
    for (const char* text : cases)
        EXPECT_EQ(json::write(parsed(json::write(parsed(text)).c_str())), json::write(parsed(text)));
    // A null field is left out altogether, and an empty list is written as {} because it cannot be
    // told from an empty table.
    EXPECT_EQ(json::write(parsed(R"({"a":null,"b":[]})")), R"({"b":{}})");
}

TEST(Json, refusesWhatIsNone)
{
    // A parser that calls itself for each bracket would use up the stack here unless it limits the
    // depth.
    std::string deep(100000, '[');
    for (std::string text :
         {std::string("{\"a\":"), std::string("{'a':1}"), std::string("[1,]"), std::string(""), deep}) {
        auto result = json::parse(text);
        EXPECT_FALSE(result.error.empty()) << text.substr(0, 20);
        EXPECT_FALSE(result.value.exists());
    }
}

} // namespace
