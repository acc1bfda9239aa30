/*
 * Converts between JSON text and Value. For reading, RapidJSON sends events to a Builder, which
 * keeps a stack of open tables and puts each finished value into the innermost one. For writing,
 * put() walks the value recursively and decides for each table whether it is a list or an object.
 * Both directions limit the depth with the same constant.
 */
#include "engine/core/Json.h"

#include "engine/core/Text.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <cmath>

namespace json {
namespace {

constexpr size_t kDeepest = 200;

/// Builds tables from the reader's events.
struct Builder : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
    // A table that is still open. In an object, key holds the latest name until its value arrives.
    struct Level {
        Value table;
        Value key;
        bool isList;
    };
    std::vector<Level> levels;
    Value result;

    // Stores a finished value in the innermost open table, or as the result when none is open. The
    // key of a list item is its position from 1, and null is counted too: [5, null, 7] fills 1 and
    // 3.
    bool put(Value value)
    {
        if (levels.empty()) {
            result = std::move(value);
            return true;
        }
        Level& level = levels.back();
        if (level.isList)
            level.table.set(Value(++position_.back()), std::move(value));
        else
            level.table.set(level.key, std::move(value));
        return true;
    }
    bool open(bool isList)
    {
        // Returning false makes the reader stop with kParseErrorTermination.
        if (levels.size() >= kDeepest) return false;
        levels.push_back({Value::table(), {}, isList});
        position_.push_back(0);
        return true;
    }
    bool close()
    {
        // The table must be moved out before its level is popped. After that the parent is the
        // last level, so put() stores the table there.
        Value table = std::move(levels.back().table);
        levels.pop_back();
        position_.pop_back();
        return put(std::move(table));
    }

    bool Null() { return put({}); }
    bool Bool(bool b) { return put(b); }
    bool Int(int i) { return put(i); }
    bool Uint(unsigned i) { return put(i); }
    bool Int64(int64_t i) { return put(i); }
    bool Uint64(uint64_t i) { return put(i); }
    bool Double(double d) { return put(d); }
    bool String(const char* text, rapidjson::SizeType length, bool)
    {
        return put(std::string_view(text, length));
    }
    bool Key(const char* text, rapidjson::SizeType length, bool)
    {
        levels.back().key = std::string_view(text, length);
        return true;
    }
    bool StartObject() { return open(false); }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool StartArray() { return open(true); }
    bool EndArray(rapidjson::SizeType) { return close(); }

private:
    std::vector<size_t> position_; // in a list, where null still takes a place
};

template <unsigned flags>
Parsed read(std::string_view text)
{
    Builder builder;
    rapidjson::Reader reader;
    rapidjson::MemoryStream bytes(text.data(), text.size());
    // Skips a UTF-8 byte order mark at the start.
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
    // The iterative mode keeps the reader's state off the call stack, so deep input cannot exhaust
    // it before open() refuses.
    auto outcome = reader.Parse<flags | rapidjson::kParseIterativeFlag>(stream, builder);
    if (!outcome.IsError()) return {std::move(builder.result), ""};
    size_t offset = std::min(outcome.Offset(), text.size());
    auto line = std::count(text.begin(), text.begin() + static_cast<long>(offset), '\n') + 1;
    // Only open() ever returns false, so a termination can only mean the depth.
    const char* reason = outcome.Code() == rapidjson::kParseErrorTermination
                             ? "Nested too deep."
                             : GetParseError_En(outcome.Code());
    return {{}, format("line %ld: %s", static_cast<long>(line), reason)};
}

template <class Writer>
void put(Writer& writer, const Value& value, size_t depth)
{
    switch (value.kind()) {
    case Value::Kind::Boolean:
        writer.Bool(value.boolean());
        return;
    case Value::Kind::Number: {
        double number = value.number();
        // JSON has no NaN or infinity.
        std::string text = std::isfinite(number) ? numberText(number) : "null";
        writer.RawValue(text.data(), text.size(), rapidjson::kNumberType);
        return;
    }
    case Value::Kind::Text: {
        std::string text = value.text();
        writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
        return;
    }
    case Value::Kind::Table:
        break;
    // Kinds without a case become null. In a list the later items thus keep their positions, while
    // the loop over fields leaves functions and objects out altogether.
    default:
        writer.Null();
        return;
    }
    // The outermost value has depth 0. The limit also ends the recursion should a table contain
    // itself.
    if (depth > kDeepest) {
        writer.Null();
        return;
    }
    // Equal numbers mean that there is no key besides 1..n. Items 1 and 2 make a list, but with a
    // further key "x" the count is 3 and all become fields. An empty table has length 0 and goes
    // on to the object.
    if (value.length() > 0 && value.length() == value.count()) {
        writer.StartArray();
        for (const Value& item : value.list()) put(writer, item, depth + 1);
        writer.EndArray();
        return;
    }
    writer.StartObject();
    for (const auto& [key, field] : value.fields()) {
        if (field.isFunction() || field.isObject()) continue;
        std::string name = key.toText();
        writer.Key(name.data(), static_cast<rapidjson::SizeType>(name.size()));
        put(writer, field, depth + 1);
    }
    writer.EndObject();
}

} // namespace

Parsed parse(std::string_view text)
{
    return read<rapidjson::kParseNoFlags>(text);
}

Parsed parseRelaxed(std::string_view text)
{
    return read<rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag>(text);
}

std::string write(const Value& value)
{
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    put(writer, value, 0);
    return {buffer.GetString(), buffer.GetSize()};
}

} // namespace json
