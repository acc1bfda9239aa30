/*
 * Turns a prize into the cells that stand for it, and adds the challenge's named effects to a
 * node. createCommonReward() converts the prize first and then shows what leadingRewardsOf()
 * picks, which is the first kind that applies in a fixed order. createSpine() looks its effect up
 * in a table and uses the child's name to tell whether the node has it already.
 */
#include "src/Systems/Challenge/ChallengeArt.h"

#include "src/Model/DataCenter.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

namespace {

struct ChallengeEffect {
    std::string_view name;
    const char* file;
    int z;
    const char* animation;
    bool isLoop;
    const char* field;
    // Set for effects that may be added again while an earlier one is still on the node.
    bool isAlwaysNew = false;
};
// Effects with the same `field` shut each other out on one node: after "item_light", a call for
// "power_footer" finds "spineItemLight" and adds nothing.
constexpr ChallengeEffect kChallengeEffects[] = {
    {"item_light", "board/Challenge", 0, "ani4_1", true, "spineItemLight"},
    {"item_lizi", "board/Challenge", 1, "ani4_2", true, "spineItemLizi"},
    {"token", "token/xyqt", 1, "show", false, "spineChallengeToken", true},
    {"guide_token", "guide_token/spine", 1, "show", false, "spineChallengeToken", true},
    {"prize_fx", "prize/yihangjiangli", 99, "ani1", false, "spinePrizeFx"},
    {"tag_light", "tag/qtztn", 99, "animation", true, "spineTagLight"},
    {"item_light2", "spin_challenge/ad", 0, "animation2", true, "spineItemLight"},
    {"power_footer", "power/bet_bg_fx", -1, "animation", true, "spineItemLight"},
    {"power_token", "power/crown_fx", -1, "crown1", true, "spineItemLight"},
};

} // namespace

Rewards ChallengeArt::leadingRewardsOf(const Value& prize)
{
    // Event tokens go before all other kinds, and only the first of them counts.
    if (auto token = ChallengeControl::getBTokenInfo(prize))
        return {{RewardKind::Token, token->token_num, token->act_id.toText()}};
    bool isBoosterHidden = DataCenter::get("user.booster_info.tenfold_xp_status") == 1;
    // The order is the priority: a prize with both coins and chips is shown as coins.
    for (std::string_view key : {"exp_booster", "coins", "b_coins", "chips", "card", "card_list", "card_pack",
                                 "quest_skip", "wild_card", "stamp_list", "wild_stamp"}) {
        if (!prize[key] || (key == "exp_booster" && isBoosterHidden)) continue;
        // A table with this one key keeps the prize's other kinds out of the described rewards.
        Value one = Value::table();
        one.set(key, prize[key]);
        Rewards rewards = Rewards::described(one);
        // Stamp packs keep a reward for each tier. The first key that applies ends the search,
        // even if it describes no reward.
        if (key == "stamp_list" || rewards.size() < 2) return rewards;
        return {std::ranges::min(rewards, {}, &Reward::variant)}; // normal packs before golden ones
    }
    return {};
}

RewardCell* ChallengeArt::createCommonReward(const Value& prize, Node& prize_node, bool reset,
                                             bool show_common_btn)
{
    // Without the reset, new cells lie over what the node already holds, as they are added at the
    // same place.
    if (reset) prize_node.removeAllChildren();
    RewardCell::Style style{
        .num_scale = 1.3f, .outline_color = {39, 0, 92}, .common_item_btn = show_common_btn};
    RewardCell* cell = nullptr;
    for (const Reward& reward : leadingRewardsOf(ChallengeControl::getInstance().converted(prize)))
        cell = &prize_node.add(std::make_shared<RewardCell>(reward, style));
    return cell;
}

Skeleton* ChallengeArt::createSpine(std::string_view name, Node& node, Vec2 pos)
{
    auto effect = std::ranges::find(kChallengeEffects, name, &ChallengeEffect::name);
    if (effect == std::end(kChallengeEffects)) return nullptr;
    if (!effect->isAlwaysNew && node.find(effect->field)) return nullptr;
    Skeleton* skeleton =
        SpineTools::addSpineAnimation(node, {.file = std::string("challenge/spines/") + effect->file,
                                             .animateName = effect->animation,
                                             .pos = pos,
                                             .zOrder = effect->z,
                                             .isLoop = effect->isLoop,
                                             .isRetain = true});
    // The name is what the search above finds at the next call, so it must be the table's `field`.
    if (skeleton) skeleton->setName(effect->field);
    return skeleton;
}
