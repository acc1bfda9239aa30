#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

namespace skeleton {

/// A value of the skeleton's text that knows its place there. What is missing reads as the given default;
/// what is there in a wrong form throws Broken with the place.
class Entry {
public:
    explicit Entry(Value root) : value_(std::move(root)) {}

    /// Its key, and those from the root down.
    const std::string& name() const { return name_; }
    const std::string& path() const { return path_; }
    bool has(const char* key) const { return value_.has(key); }
    bool empty() const { return value_.empty(); }
    bool isList() const { return value_.length() > 0; }
    bool isText() const { return value_.isText(); }
    Entry operator[](const std::string& key) const { return {*this, key, value_[key]}; }
    /// The items of a list or the fields of a table.
    std::vector<Entry> entries() const;

    float number(const char* key, float otherwise) const;
    std::string text(const char* key, std::string_view otherwise = "") const;
    bool flag(const char* key, bool otherwise) const;
    std::vector<float> numbers(const char* key) const;
    std::vector<std::string> texts(const char* key) const;
    /// "rrggbbaa" or "rrggbb"; white without one.
    Paint color(const char* key) const;

    [[noreturn]] void refuse(std::string_view why) const;

private:
    Entry(const Entry& outer, const std::string& name, Value value);

    Value value_;
    std::string name_, path_;
};

} // namespace skeleton
