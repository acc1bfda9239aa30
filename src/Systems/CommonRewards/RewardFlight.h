#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// Rewards on their way from where they are shown to where they are kept. Each function returns the seconds
/// until they have landed. A feature that the server pays uses Prize::flyFrom, which calls these.
namespace RewardFlight {

/// A dialog that shows an event's tokens marks their picture so, with the event's name.
inline constexpr const char* kPurseOf = "purseOf";

/// Flies each reward from the node of its name below `source`, else from `source`. Credits nothing. What
/// belongs to an event flies to its purse in the same window, else to its icon; `activityId` is the event of
/// items, which name none.
double playCommonCollectPrizesAni(const Rewards& rewards, Node& source, int activityId = 0);
/// The name of the event that the reward belongs to. Tokens of "the pass" and "the shop" belong to the one
/// that runs. Empty when the reward names none.
std::string eventOf(const Reward& reward);
/// To the header's level bar. `arrived` is called also when there is no header.
double flyEXPBooster(const Node& cell, const Once<>& arrived = {});

/// Flies the coins from the button and credits them.
double flyCoinsOnButton(const Node& button, double coins);
/// Only flies: the reply that pays chips brings their new balance.
double flyChipsOnButton(const Node& button);
/// Flies and credits the `coins` and `chips` of a record, each from the node's child of that name, else from
/// the node. They are drawn in `flyNode`, which is the node when not given.
double commonShowRewards(const Value& rewards, Node& node, Node* flyNode = nullptr);

} // namespace RewardFlight
