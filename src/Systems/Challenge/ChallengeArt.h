#pragma once

#include "engine/skeleton/Skeleton.h"
#include "src/Systems/CommonRewards/RewardCell.h"

/// The reward cells and effects that all screens of the challenge share.
namespace ChallengeArt {

/// The rewards that stand for a prize in one place: those that createCommonReward shows.
Rewards leadingRewardsOf(const Value& prize);
/// Adds a cell at the origin of `prize_node` for the first kind in the prize: event tokens, booster, coins,
/// chips, card packs, skips, wild cards, stamp packs (a cell for each tier), wild stamps. Returns the last
/// cell; null when no kind applies. `reset` empties the node first.
RewardCell* createCommonReward(const Value& prize, Node& prize_node, bool reset = false,
                               bool show_common_btn = false);

/// Adds a named effect, which stays when its animation is over. "token" and "guide_token" are always new, and
/// play the animations of ChallengeConfig::Mission. The others are "item_light", "item_light2", "item_lizi",
/// "prize_fx", "tag_light", "power_footer" and "power_token"; for them, null means that the node has one
/// already. The child is named "spineItemLight", "spineItemLizi", "spineChallengeToken", "spinePrizeFx" or
/// "spineTagLight".
Skeleton* createSpine(std::string_view name, Node& node, Vec2 pos = {});

} // namespace ChallengeArt
