#pragma once

#include "engine/core/Geometry.h"

#include <map>
#include <vector>

/// The measures of the wish hotel's screen, in points.
namespace NewYearConfig {

/// Where the doors of a floor stand, by their number.
inline const std::map<size_t, std::vector<Vec2>> doorPosConfig = {
    {3, {{0, 187.5}, {-149.5, -296.5}, {153, -296.5}}},
    {4, {{-149.5, 187.5}, {153, 187.5}, {-149.5, -296.5}, {153, -296.5}}},
    {5, {{-149.5, 187.5}, {153, 187.5}, {-230.5, -296.5}, {5, -296.5}, {237, -296.5}}},
};

} // namespace NewYearConfig
