#include "platform/SqlStore.h"

#include "engine/core/Singles.h"
#include "engine/io/Files.h"

#include <filesystem>
#include <stdexcept>

SqlStore& SqlStore::shared()
{
    return Singles::get<SqlStore>();
}

KeyFile& SqlStore::open(const std::string& name)
{
    if (!Files::isSafeName(name)) throw std::invalid_argument("no name for a store: " + name);
    if (files_.empty()) { // a store may hold a receipt
        std::error_code ignored;
        std::filesystem::create_directories(Files::inHome("stores"), ignored);
        std::filesystem::permissions(Files::inHome("stores"), std::filesystem::perms::owner_all, ignored);
    }
    return files_.try_emplace(name, Files::inHome("stores/" + name)).first->second;
}

void SqlStore::sqliteCreateTable(const std::string& name)
{
    open(name);
}

void SqlStore::sqliteSetValueForKey(std::string_view key, std::string_view text, const std::string& name)
{
    open(name).set(key, text);
}

std::optional<std::string> SqlStore::sqliteGetValueForKey(std::string_view key, const std::string& name)
{
    return open(name).get(key);
}
