#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// The kinds that the server expects of the fields in client records. Nested fields are free.
namespace ClientRecordTypeConfig {

/// Text or Number; Nothing for a field that is not listed.
Value::Kind getFieldType(std::string_view name);

} // namespace ClientRecordTypeConfig
