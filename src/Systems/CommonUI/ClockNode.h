#pragma once

#include "engine/scene/Node.h"

/// A small clock whose hands turn.
class ClockNode : public Node {
public:
    ClockNode();

    /// Adds a clock to the parent, as its child "common_clock_node".
    static ClockNode& addTo(Node& parent, Vec2 position = {}, float scale = 1);
};
