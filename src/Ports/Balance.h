#pragma once

#include "src/Ports/Port.h"

/// What the server says the player has.
namespace Ports::Balance {

/// For a request whose reply is missing: `known` runs once the player has what the server says, or some
/// seconds later when a prize that is still being shown holds that up. It is dropped at a login.
inline const Port<void(const Once<>& known)> awaitState{};
/// Brings coins or chips that only the server can tell, once no spin or prize is under way.
inline const Port<void()> correct{};

} // namespace Ports::Balance
