#include "platform/Secrets.h"

#include "engine/core/Text.h"

bool isSecret(const Value& key)
{
    std::string name = toLower(key.text());
    return name == "credential" || name == "password" || (name.ends_with("token") && name != "token");
}

namespace {

void maskFields(const Value& table)
{
    for (const auto& [key, value] : table.fields()) {
        if (isSecret(key))
            table.set(key, "***");
        else
            maskFields(value);
    }
}

} // namespace

Value masked(const Value& value)
{
    Value copy = value.deepCopy();
    maskFields(copy);
    return copy;
}
