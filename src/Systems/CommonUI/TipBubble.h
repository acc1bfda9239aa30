#pragma once

#include "engine/scene/Node.h"

/// A speech bubble that pops up from the point it marks, its origin, and leaves by itself.
namespace TipBubble {

/// Builds the layout under `parent`, in place of an earlier bubble there. Returns the layout's container.
Node& show(Node& parent, std::string_view layout, Vec2 point);

} // namespace TipBubble
