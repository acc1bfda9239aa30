#pragma once

#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// What the token store offers the signed-in player, and how much of it.
namespace TokenMarket {

/// The first page: the catalogue, without what the state of the VIP boost rules out.
std::vector<MarketItem> catalogue();
/// The second page: all backgrounds, then the frames and avatars that the player lacks.
std::vector<MarketItem> profileItems();

/// What one of the item pays this player.
Reward rewardOf(const MarketItem& item);
/// Its kind's title, or what tells a pack from the others of its kind.
std::string titleOf(const Reward& reward);
/// The profile's name for the item's kind; "normal" for an item of the catalogue.
const char* typeOf(const MarketItem& item);

struct Limit {
    int count = 1;
    bool isBoostCap = false; // a larger count is explained by the cap of the VIP boost
};
/// How many of the item can be redeemed at once.
Limit calculateMaxPurchaseCount(const MarketItem& item);

} // namespace TokenMarket
