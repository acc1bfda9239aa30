#pragma once

#include "engine/core/Value.h"
#include "engine/io/KeyFile.h"

#include <unordered_map>

/// The device's own small values by key: settings and marks that outlive the run and every account.
class Store {
public:
    static Store& shared();

    int64_t integer(const std::string& key, int64_t otherwise = 0);
    double number(const std::string& key, double otherwise = 0);
    std::string text(const std::string& key, std::string_view otherwise = "");
    bool boolean(const std::string& key, bool otherwise = false);

    /// Stores a number, text or boolean; a null value removes the key. It is on disk when this returns.
    void set(const std::string& key, const Value& value);

private:
    friend class Singles;
    Store();
    const Value& read(const std::string& key);

    KeyFile file_;
    std::unordered_map<std::string, Value> known_;
};
