/*
 * Decides which items the token store lists and how many of one can be redeemed at once. Both
 * pages start from AchievementController's market items; the first then drops what the player
 * can't use or the VIP boost rules out, the second the frames and avatars already owned. The
 * purchase limit shares boostDaysFree with the first page, so the two agree on when a boost is
 * full. Nothing is cached here, so results follow the clock, the tokens and the ownership at the
 * time of the call.
 */
#include "src/Systems/Achievement/Store/TokenMarket.h"

#include "src/Common/ServerClock.h"
#include "src/Ports/Services.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/Systems/Stamp/StampControl.h"
#include "src/Systems/VIP/VIPController.h"

namespace {

/// Catalogue numbers of the stamp packs that are sold only during a VIP boost.
constexpr int kBoostOnlyItems[] = {8, 9};

/// How many days the VIP boost can still be extended by. A begun day counts as free.
int boostDaysFree()
{
    // With 2.5 days left the cast cuts to 2, so the half-used day is free again. Clamping before
    // the cast turns a negative time into 0 days and a very long one into the cap, which keeps the
    // result from 0 to kMostBoostDays.
    double left = ServerClock::getTsLeftTimeNew(VIPController::getInstance().getVipBoostEndTs());
    return MarketItem::kMostBoostDays -
           static_cast<int>(std::clamp<double>(left / 86'400, 0, MarketItem::kMostBoostDays));
}

/// Stamps and skip cards are kept for the player, who needs a stamp book and quests to use them.
bool isOfUse(const MarketItem& item)
{
    using enum RewardKinds::Flight;
    // The reward's flight picks the case, not its kind, so kinds that share a flight are judged
    // alike.
    switch (RewardKinds::of(TokenMarket::rewardOf(item).kind).flight) {
    case Stamps:
        return StampControl::getInstance().isSidebarAvailable();
    case Skips:
        return Services::isTrue("questCtl.canPlay");
    default:
        return true;
    }
}

} // namespace

std::vector<MarketItem> TokenMarket::catalogue()
{
    auto items = AchievementController::getInstance().getMarketItems(MarketItem::Type::Normal);
    std::erase_if(items, [](const MarketItem& item) {
        if (!isOfUse(item)) return true;
        if (item.descriptor()["vboost"]) return boostDaysFree() == 0;
        return std::ranges::count(kBoostOnlyItems, item.index) > 0 &&
               !VIPController::getInstance().isVipBoostAvailable();
    });
    return items;
}

std::vector<MarketItem> TokenMarket::profileItems()
{
    using enum MarketItem::Type;
    const AchievementController& ctl = AchievementController::getInstance();
    std::vector<MarketItem> items = ctl.getMarketItems(Background);
    for (MarketItem::Type type : {Frame, Avatar})
        for (const MarketItem& item : ctl.getMarketItems(type))
            if (!ctl.isOwned(item)) items.push_back(item);
    return items;
}

Reward TokenMarket::rewardOf(const MarketItem& item)
{
    return Rewards::described(item.descriptor()).at(0);
}

std::string TokenMarket::titleOf(const Reward& reward)
{
    if (reward.kind == RewardKind::StampPack) return reward.variant + "-STAR STAMPS";
    return reward.name() == "card_2" ? "GOLDEN PACK" : RewardKinds::of(reward.kind).title;
}

const char* TokenMarket::typeOf(const MarketItem& item)
{
    return item.type == MarketItem::Type::Normal ? "normal" : item.field();
}

TokenMarket::Limit TokenMarket::calculateMaxPurchaseCount(const MarketItem& item)
{
    int balance = AchievementController::getInstance().getToken();
    // The lower bound of 1 holds even if the player can't pay: 30 tokens at a price of 100 give 0,
    // raised to 1. The count therefore doesn't prove that the item is affordable; SingleReward
    // checks that before it opens the dialog. A price of zero skips the division.
    int affordable = item.price > 0 ? std::clamp(balance / item.price, 1, MarketItem::kMostAtOnce)
                                    : MarketItem::kMostAtOnce;
    if (!item.descriptor()["vboost"]) return {affordable};
    if (!VIPController::getInstance().isVipBoostAvailable())
        return {std::min(affordable, MarketItem::kMostBoostDays), true};
    int days = boostDaysFree();
    // With 5 affordable and 3 days free, the count is 3 and the flag is set; with 5 or more days
    // free it is 5 without the flag. No free day gives 0, but catalogue() already leaves such an
    // item out.
    return {std::min(affordable, days), days > 0 && days < affordable};
}
