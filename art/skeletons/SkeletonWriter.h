#pragma once

#include "art/skeletons/Actor.h"

namespace puppets {

/// What one skeleton file holds.
struct Troupe {
    Size size;
    std::vector<Actor> actors; // each animation belongs to one of them and hides the others
    std::map<std::string, std::vector<Actor>> skins; // the same actors with other pictures, by skin name
    std::vector<std::string> places;                 // empty slots for nodes, in front of all actors
};

/// Writes `path`.json, `path`.atlas and `path`.png. Throws when that fails.
void writeSkeleton(const Troupe& troupe, const std::string& path);

} // namespace puppets
