#pragma once

#include "src/Ports/Port.h"

namespace EVENTNAMES::PROFILE {
/// The signed-in player has chosen another name, picture, frame, title or background.
inline constexpr const char* EDIT_HEADER = "PROFILE.EDIT_HEADER";
} // namespace EVENTNAMES::PROFILE

/// The player's profile card.
namespace Ports::Profile {

inline const Port<void()> openProfile{};
inline const Port<void()> getProfileWinRecord{};

} // namespace Ports::Profile
