#pragma once

#ifdef VEXA_DEBUG

#include "engine/core/Value.h"

#include <string>
#include <vector>

/// Values written out for developers.
namespace DataDump {

/// A table with all that lies in it, up to a depth of 8, 50 keys a table and 800 lines.
std::vector<std::string> lines(const std::string& path, const Value& value);
/// A value other than a table, as one text.
std::string text(const Value& value);
std::string kind(const Value& value);
/// The fields in the order of their keys' texts.
std::vector<Value::Field> sorted(const Value& table);

} // namespace DataDump

#endif
