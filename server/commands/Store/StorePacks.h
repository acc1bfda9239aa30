#pragma once

#include "server/Command.h"

namespace StorePacks {

/// Writes the store's shelves, as this player sees them now, into the reply's `store_info`.
void tell(Call& call, const Value& reply);

} // namespace StorePacks
