#pragma once

#ifdef VEXA_DEBUG

#include "engine/core/Value.h"

#include <string>
#include <vector>

/// Values written out for developers.
namespace DataDump {

struct Limits {
    size_t maxDepth = 8, maxKeys = 50, maxLines = 800; // keys of each table
};
/// A table with all that lies in it.
std::vector<std::string> lines(const std::string& path, const Value& value, const Limits& limits = {});
/// A value other than a table, as one text.
std::string text(const Value& value);
std::string kind(const Value& value);
/// The fields in the order of their keys' texts.
std::vector<Value::Field> sorted(const Value& table);

} // namespace DataDump

#endif
