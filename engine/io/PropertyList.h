#pragma once

#include "engine/core/Value.h"

/// XML property lists: sheets, particles and build settings.
namespace propertyList {

struct Parsed {
    Value value;
    std::string error; // empty when it could be read
};

Parsed parse(std::string_view text);
std::string write(const Value& value);

} // namespace propertyList
