#pragma once

#include "engine/scene/Node.h"

#include <functional>

/// The day's cards, one below the other, around the holder's place. `opened` is called after a tap on one.
void addCommunityCards(Node& holder, const std::function<void()>& opened);
