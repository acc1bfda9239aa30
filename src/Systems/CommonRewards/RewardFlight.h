#pragma once

#include "engine/scene/Node.h"

/// Won coins and chips on their way from where they are shown to the header's counters. Each answers the
/// seconds until they have landed; the player owns them at once.
namespace RewardFlight {

/// The button that collected them is where they start.
double flyCoinsOnButton(const Node& button, double coins);
/// Only flies: the reply that pays them brings the new balance.
double flyChipsOnButton(const Node& button, double chips);

/// The `coins` and `chips` of a reward, each from the node's child of that name, else from the node. They
/// are drawn in `flyNode`, which is the node when not given.
double commonShowRewards(const Value& rewards, Node& node, Node* flyNode = nullptr);

} // namespace RewardFlight
