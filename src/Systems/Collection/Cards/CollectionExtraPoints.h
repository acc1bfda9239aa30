#pragma once

#include "engine/scene/Node.h"

/// The badge with the points that a duplicate was worth.
class CollectionExtraPoints : public Node {
public:
    explicit CollectionExtraPoints(int num = 0, bool is_pop = false);
};
