/*
 * Works out what the prize bar has to show. listOf turns a token record into a flat list of
 * prizes, and the constructor turns such a list into one cell per entry plus totals per kind, and
 * decides whether the bar must merge the cells into the totals.
 */
#include "src/Systems/Challenge/ChallengePayout.h"

#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"

#include <algorithm>

namespace {

auto placeInMergedRow(const Reward& reward)
{
    using enum RewardKind;
    // Static, since the returned iterator points into it and is compared with those of other
    // calls. A kind that is not listed gets the end iterator and sorts last.
    static constexpr RewardKind kOrder[] = {Token,    ExpBooster, QuestSkip, Coins,    Chips,
                                            CardPack, WildCard,   WildStamp, StampPack};
    return std::pair(std::ranges::find(kOrder, reward.kind), reward.variant);
}

} // namespace

Value ChallengePayout::listOf(const Value& record)
{
    const ChallengeControl& challenge = ChallengeControl::getInstance();
    Value list = Value::table();
    int count = static_cast<int>(record["target_complete"].length());
    // The record's level is the one reached afterwards. At level 6 with 2 completed, this is 3,
    // and the steps pay levels 4 and 5.
    int levelBefore = record["level"].countUpTo(INT32_MAX) - count - 1;
    for (int step = 1; step <= count; ++step) {
        Value prize = challenge.getLevelPrize(levelBefore + step);
        for (const auto& [key, amount] : prize.fields()) {
            Value entry = Value::table();
            entry.set(key, amount);
            // A prize with `coins` shows its `b_coins` as part of them, not as a second entry.
            bool isInCoinsAlready = prize["coins"] && key == "b_coins";
            if (!isInCoinsAlready) list.add(entry);
        }
        if (record["extra_prize_list"][step] && record["extra_ts_list"][step])
            list.add(challenge.converted(record["extra_prize_list"][step]));
    }
    // A game's booster pays more tokens than the ladder has promised.
    for (const auto& [key, paid] : record.fields()) {
        double promised = 0;
        for (const Value& entry : list.list()) promised += entry[key].number();
        bool isMore = key.text().ends_with("_token") && promised > 0 && paid.number() > promised;
        // Only the surplus is added: 12 paid against 10 promised gives one more entry of 2. Tokens
        // that no listed prize names add nothing.
        if (isMore) list.add({{key, paid.number() - promised}});
    }
    return list;
}

ChallengePayout::ChallengePayout(const Value& payout_list) : prizeCount(payout_list.length())
{
    for (const Value& entry : payout_list.list()) {
        Rewards rewards = ChallengeArt::leadingRewardsOf(entry);
        // The entry's last leading reward becomes its cell, but all of its leading rewards count
        // in the totals below.
        if (!rewards.empty()) cells.push_back(rewards.back());
        bool asksForMerge = !entry["card_list"] && !entry["card_pack"];
        for (const Reward& reward : rewards) {
            auto total = std::ranges::find_if(totals, [&](const Reward& known) {
                return known.kind == reward.kind &&
                       (known.kind == RewardKind::Token || known.variant == reward.variant);
            });
            if (total == totals.end()) {
                totals.push_back(reward);
                continue;
            }
            // Has to come before the total is overwritten, which gives it the new reward's
            // variant. Card entries are added up too but do not ask for a merge themselves.
            needsMerge |= asksForMerge && total->variant == reward.variant;
            *total = {reward.kind, total->amount + reward.amount, reward.variant};
        }
    }
    std::ranges::sort(totals, {}, placeInMergedRow);
}
