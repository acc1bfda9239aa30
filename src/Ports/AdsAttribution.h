#pragma once

#include "src/Ports/Port.h"

/// Where the player came from, which decides on adverts.
namespace Ports::Ads {

inline const Port<void()> updateUserType{};

} // namespace Ports::Ads
