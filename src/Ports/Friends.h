#pragma once

#include "src/Ports/Port.h"

/// The player's friends.
namespace Ports::Friends {

inline const Port<void()> openFriends{};
/// The player has no friends yet.
inline const Port<bool()> isNewToFriends{};

} // namespace Ports::Friends
