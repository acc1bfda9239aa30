#pragma once

#include "engine/scene/Node.h"

#include <functional>

/// Visits what the player taps and reads below the node and can see now: buttons, texts, their panels, and
/// lists as a whole. The boxes are in the node's space. What is as wide as the screen is left out: sheets
/// that only take touches, and backgrounds.
void eachUsedPart(const Node& node, const std::function<void(const Node& part, const Rect& box)>& visit);
