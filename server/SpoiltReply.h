#pragma once

#include "engine/core/Value.h"

#include <string>

/// A reply with one value that is of no use: of another type, huge, negative, nested, missing, or a place
/// just beyond the end. The seed says which; a field that many items of a list have is as likely as one that
/// stands alone.
struct SpoiltReply {
    SpoiltReply(const Value& reply, uint64_t seed);

    Value fields;
    std::string field; // as "cards.#.level"
    std::string value; // as JSON
};
