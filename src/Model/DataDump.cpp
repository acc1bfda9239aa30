/*
 * Writes a value out as indented text lines, in debug builds only. lines() adds a heading and
 * hands the value to a Dump, whose value() and fields() call each other down the nested tables and
 * append to one shared list. The limits bound the depth, the keys of each table and the number of
 * lines.
 */
#include "src/Model/DataDump.h"

#ifdef VEXA_DEBUG

#include "platform/Secrets.h"

#include <algorithm>

namespace {

class Dump {
public:
    explicit Dump(const DataDump::Limits& limits) : limits_(limits) {}

    std::vector<std::string> lines;

    void add(size_t level, const std::string& text)
    {
        if (!isFull()) lines.push_back(std::string(2 * level, ' ') + text);
    }

    void value(size_t level, size_t depth, const Value& value)
    {
        if (!value.isTable()) return add(level, DataDump::text(value));
        if (std::find(seen_.begin(), seen_.end(), value) != seen_.end()) return add(level, "{... circular}");
        if (depth >= limits_.maxDepth) return add(level, "{... max depth}");
        seen_.push_back(value);
        add(level, "{");
        fields(level + 1, depth, value);
        // Pushed without the check in add(), so the result may pass maxLines by one brace for each
        // table still open: at most 808 lines with the default limits.
        lines.push_back(std::string(2 * level, ' ') + "}"); // also when the dump is full
    }

private:
    bool isFull() const { return lines.size() >= limits_.maxLines; }

    void fields(size_t level, size_t depth, const Value& table)
    {
        size_t count = 0;
        for (const auto& [key, field] : DataDump::sorted(table)) {
            if (isFull()) return;
            // With maxKeys 50, the 51st field gives way to this line. One level less plus the two
            // spaces in the text align it with the fields.
            if (++count > limits_.maxKeys) return add(level - 1, "  ... (more keys omitted)");
            std::string name = key.isText() ? key.text() : "[" + key.toText() + "]";
            // The key decides first, so a table under a secret key is not entered.
            if (isSecret(key) || !field.isTable()) {
                add(level, name + " = " + (isSecret(key) ? "\"***\"" : DataDump::text(field)));
                continue;
            }
            add(level, name + " =");
            value(level + 1, depth + 1, field);
        }
    }

    const DataDump::Limits& limits_;
    std::vector<Value> seen_;
};

} // namespace

std::vector<std::string> DataDump::lines(const std::string& path, const Value& value, const Limits& limits)
{
    Dump dump(limits);
    dump.add(0, path + " (" + kind(value) + ") =");
    dump.value(1, 0, value);
    // A member is not moved on return by itself; without std::move the list would be copied.
    return std::move(dump.lines);
}

std::string DataDump::text(const Value& value)
{
    switch (value.kind()) {
    case Value::Kind::Nothing:
        return "nil";
    case Value::Kind::Text:
        return "\"" + value.text() + "\"";
    case Value::Kind::Function:
    case Value::Kind::Object:
        return "<" + kind(value) + ">";
    default:
        return value.toText();
    }
}

std::string DataDump::kind(const Value& value)
{
    // Indexed by the enumerator's number, so the order must follow Value::Kind.
    static const char* const names[] = {"nil", "boolean", "number", "string", "table", "function", "object"};
    return names[static_cast<size_t>(value.kind())];
}

std::vector<Value::Field> DataDump::sorted(const Value& table)
{
    std::vector<Value::Field> fields;
    for (const auto& field : table.fields()) fields.push_back(field);
    // Texts are compared, so the key 10 comes before 2.
    std::stable_sort(fields.begin(), fields.end(), [](const Value::Field& a, const Value::Field& b) {
        return a.key.toText() < b.key.toText();
    });
    return fields;
}

#endif
