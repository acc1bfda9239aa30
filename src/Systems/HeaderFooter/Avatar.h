#pragma once

#include "engine/scene/Node.h"

/// The player's picture in its frame.
class Avatar : public Node {
public:
    explicit Avatar(float size);
};
