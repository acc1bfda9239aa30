#pragma once

#include "engine/core/Value.h"

#include <string>
#include <string_view>

/// A store of values by key on the device: "dizirarar.db" holds saved games and unconfirmed purchases.
class Database {
public:
    explicit Database(std::string name);

    void set(std::string_view key, const Value& value);
    /// Returns a fresh copy on every call.
    Value get(std::string_view key, Value otherwise = {}) const;

private:
    std::string dbName_;
};
