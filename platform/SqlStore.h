#pragma once

#include "engine/io/KeyFile.h"

#include <map>

/// The device's named stores of texts by key. Each is a file that outlives the run.
class SqlStore {
public:
    static SqlStore& shared();

    void sqliteCreateTable(const std::string& name);
    void sqliteSetValueForKey(std::string_view key, std::string_view text, const std::string& name);
    std::optional<std::string> sqliteGetValueForKey(std::string_view key, const std::string& name);

private:
    friend class Singles;
    SqlStore() = default;
    KeyFile& open(const std::string& name);

    std::map<std::string, KeyFile> files_;
};
