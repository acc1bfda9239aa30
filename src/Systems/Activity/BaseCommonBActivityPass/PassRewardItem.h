#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// What jumps into a pass's icon: tokens and tickets of passes, items of the event games, packs.
namespace PassRewardItem {

/// Null without a key, and an empty plate for an unknown one. What is shown is the child `reward_node`.
std::shared_ptr<Node> create(const BaseTipItem::FlyItem& prize);

} // namespace PassRewardItem
