#pragma once

#include "engine/Value.h"

#include <string>
#include <vector>

/// The kinds that the server expects of the fields in client records. Nested fields are free.
namespace ClientRecordTypeConfig {

/// Text or Number; Nothing for a field that is not listed.
Value::Kind getFieldType(std::string_view name);
bool hasField(std::string_view name);
std::vector<std::string> getAllPaths();

} // namespace ClientRecordTypeConfig
