/*
 * Keeps values as JSON text in one table of the shared SQLite store; an instance holds only the
 * table's name.
 */
#include "src/Model/Database.h"

#include "engine/core/Json.h"
#include "platform/SqlStore.h"

Database::Database(std::string name) : dbName_(std::move(name))
{
    SqlStore::shared().sqliteCreateTable(dbName_);
}

void Database::set(std::string_view key, const Value& value)
{
    SqlStore::shared().sqliteSetValueForKey(key, json::write(value), dbName_);
}

Value Database::get(std::string_view key, Value otherwise) const
{
    auto text = SqlStore::shared().sqliteGetValueForKey(key, dbName_);
    // Only a key without stored text gives `otherwise`.
    return text ? json::parse(*text).value : otherwise;
}
