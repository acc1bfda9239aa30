#pragma once

#include "engine/skeleton/Data.h"

namespace skeleton {

/// Moves the bones as a pose says: from the root outwards, then those that reach for others, whose angles
/// change in the pose. Gives for each bone the way from its space to the skeleton's.
void placeBones(const Data& data, Pose& pose, std::vector<Transform>& bones);

} // namespace skeleton
