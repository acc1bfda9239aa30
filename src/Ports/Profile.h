#pragma once

#include "src/Ports/Port.h"

/// The player's profile card.
namespace Ports::Profile {

inline const Port<void()> openProfile{};
inline const Port<void()> getProfileWinRecord{};

} // namespace Ports::Profile
