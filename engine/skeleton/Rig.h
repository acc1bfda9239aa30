#pragma once

#include "engine/skeleton/Data.h"

namespace skeleton {

/// Applies the pose to the bones from the root outwards, then solves the IK constraints, which changes angles
/// in the pose. `bones` receives each bone's transform to skeleton space.
void placeBones(const Data& data, Pose& pose, std::vector<Transform>& bones);

} // namespace skeleton
