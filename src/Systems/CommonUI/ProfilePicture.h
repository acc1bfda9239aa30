#pragma once

#include "rules/Profile/ProfileItems.h"

/// The picture of something to wear on the profile. Those of titles are in the package "titles", all others
/// ship with the program.
inline std::string profilePicture(const ProfileItems::Kind& kind, int64_t id)
{
    if (&kind == &ProfileItems::kTitle) return "titles/nopack/CH00" + std::to_string(id) + "_01.png";
    return "commonpics/avatar/" + std::string(kind.name) + "_" + std::to_string(id) + ".png";
}
