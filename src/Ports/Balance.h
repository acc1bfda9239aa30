#pragma once

#include "src/Ports/Port.h"

/// What the server says the player has.
namespace Ports::Balance {

/// For a request whose reply is missing: `known` runs once the player has what the server says, or some
/// seconds later when a prize that is still being shown holds that up. It is dropped at a login.
inline const Port<void(const Once<>& known)> awaitState{};

} // namespace Ports::Balance
