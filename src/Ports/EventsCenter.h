#pragma once

#include "src/Ports/Port.h"

class Node;

/// The screen that lists the running events.
namespace Ports::EventsCenter {

inline const Port<void()> openCenter{};
/// The page, from 1, on which the activity has a tab; 0 for none.
inline const Port<int(int activityId)> findPage{};
/// Keeps the count of unseen tabs on the `red_node` of the header's button.
inline const Port<void(Node& button)> markButton{};

} // namespace Ports::EventsCenter
