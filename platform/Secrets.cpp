/*
 * Recognises secret fields by their names and blanks them in a deep copy, so that the caller's
 * value stays as it was, and reads the test purchase key from the environment.
 */
#include "platform/Secrets.h"

#include "engine/core/Text.h"

#include <cstdlib>

bool isSecret(const Value& key)
{
    std::string name = toLower(key.text());
    if (name == "token" || name == "is_token")
        return false; // an attribution event, and a flag of its revenue
    // The name is in lower case by now, so "purchaseToken" is hidden as well as "access_token".
    return name == "credential" || name == "password" || name.ends_with("token");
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

std::string testPurchaseKey()
{
    const char* key = std::getenv("VEXA_TEST_PURCHASE_KEY");
    return key ? key : "";
}
