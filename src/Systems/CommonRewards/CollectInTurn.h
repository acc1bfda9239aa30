#pragma once

#include "engine/scene/Node.h"

/// For a screen whose rewards may be tapped faster than the server answers: runs `collect` once no other
/// reward `isBeingCollected`, as long as the node is on screen. By then, `collect` may be too late.
void collectInTurn(Node& node, const std::function<bool()>& isBeingCollected,
                   const std::function<void()>& collect);
