/*
 * Keeps one KeyFile for each store name, made at the first use of the name and held in files_ for
 * later calls.
 */
#include "platform/SqlStore.h"

#include "engine/core/Singles.h"
#include "engine/io/Files.h"

#include <stdexcept>

SqlStore& SqlStore::shared()
{
    return Singles::get<SqlStore>();
}

KeyFile& SqlStore::open(const std::string& name)
{
    if (!Files::isSafeName(name)) throw std::invalid_argument("no name for a store: " + name);
    // try_emplace builds a KeyFile only for a new name, and a std::map leaves references to its
    // elements valid when others are added.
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
