#pragma once

#include "engine/core/Geometry.h"

class Node;

/// What closes by itself may do so just as the player taps for it. That tap must not meet what lies below,
/// such as a button that buys a spin.
class LateTap {
public:
    /// Call when something closes that could be tapped: anywhere, or on this node and on all buttons in it.
    static void onClose();
    static void onClose(const Node& closed);
    /// Whether a tap there was meant for what has closed.
    static bool isLate(Vec2 position);
};
