#pragma once

#include "engine/scene/Node.h"

namespace MouseWheel {

/// Scrolls the view under the pointer, unless something that swallows touches covers it. Of nested views a
/// vertical one is preferred. Positive notches go towards the content's end.
void turn(Vec2 position, int notches);
/// Has a node that scrolls its content, but is no ScrollView, hear the wheel as a view does.
void listen(Node& node, std::function<void(int notches)> turned);

} // namespace MouseWheel
