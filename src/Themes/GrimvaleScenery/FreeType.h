#pragma once

#include "engine/core/Value.h"

namespace grimvale {

/// The kind of free games, 1 to 5; `otherwise` when the server's record does not say.
inline int freeTypeOf(const Value& freeGame, int otherwise = 1)
{
    return freeGame["fg_type"].whole(1, 5).value_or(otherwise);
}

} // namespace grimvale
