#pragma once

#include "engine/core/Value.h"

/// JSON behind Value. Objects and lists both become tables; null fields are missing; `{}` and `[]` are equal.
namespace json {

struct Parsed {
    Value value;
    std::string error; // "line 3: ..." when the text is no JSON, else empty
};

/// Server text. Nested at most 200 deep.
Parsed parse(std::string_view text);
/// Data files of our own: comments and trailing commas are allowed.
Parsed parseRelaxed(std::string_view text);

/// Keys 1..n make a list, others an object with number keys as text; an empty table is `{}`.
/// Functions and objects are left out.
std::string write(const Value& value);

} // namespace json
