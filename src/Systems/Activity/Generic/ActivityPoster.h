#pragma once

#include "engine/scene/Node.h"

/// The advert of an event without art of its own, centred on its origin. `root.time_node` is an empty node,
/// placed and scaled for a CommonCountDownNode.
class ActivityPoster : public Node {
public:
    ActivityPoster(std::string_view activityName, Size size);
};
