/*
 * Shows one reward with its name, a number to buy and the resulting price, and hands that number
 * to the callback on a click. The buttons for less and more and refresh() all go through setNum(),
 * which limits the number and then updates the labels and buttons together. The layout is created
 * first in the constructor, because the later lookups, prizeNode() among them, search in it.
 */
#include "src/Systems/Collection/Shop/CollectionShopItem.h"

#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/Systems/Collection/CollectionStock.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

// An empty list is named like one of several rewards, which also keeps front() from being called
// on it.
std::string shelfNameOf(const Rewards& rewards)
{
    if (rewards.size() != 1) return "BUNDLE";
    const Reward& reward = rewards.front();
    if (reward.kind == RewardKind::CardPack && reward.variant != "1") return "GOLDEN PACK";
    return RewardKinds::of(reward.kind).title;
}

} // namespace

// The price is at least 1, because setNum() divides by it.
CollectionShopItem::CollectionShopItem(const Value& row, std::function<void(int num)> buy)
    : price_(std::max(1, CollectionBlock::count(row[1])))
{
    CreatorUITools::getInstance().createUi("collection/ui/collection_shop_item", *this);
    Rewards rewards = Rewards::described(row[2]);
    need<Label>("root.label_name").setText(shelfNameOf(rewards));
    CommonRewardLayout::fill(prizeNode(), rewards, {.cell = {.size = 164}, .maxWidth = 190});
    need("root.glow").run(forever(sequence(fadeTo(1.2, 130), fadeIn(1.2))));
    need<Button>("root.amount.btn_less").onClick([this] { setNum(num_ - 1); });
    need<Button>("root.amount.btn_more").onClick([this] { setNum(num_ + 1); });
    need<Button>("root.btn_buy").onClick([this, buy = std::move(buy)] { buy(num_); });
    refresh();
}

void CollectionShopItem::refresh()
{
    setNum(num_);
}

void CollectionShopItem::setNum(int num)
{
    // With 250 points and a price of 60 this is 4, unless the limit for one purchase is lower.
    int most = std::min(CollectionStock::getStoreTokenCount() / price_, CollectionConfig::kMostBoughtAtOnce);
    // Without enough points `most` is 0 and the number still stays at 1, so the price of one is
    // shown beside a disabled buy button. std::clamp would not allow an upper bound below the
    // lower one.
    num_ = std::max(1, std::min(num, most));
    need<Label>("root.amount.label_num").setText("x" + std::to_string(num_));
    // Multiplied as double, so that a large price cannot overflow an int.
    need<Label>("root.btn_buy.label_price").setText(FONTS::format(static_cast<double>(num_) * price_, true));
    need<Button>("root.btn_buy").setEnabled(most > 0);
    for (auto [path, isOn] :
         {std::pair{"root.amount.btn_less", num_ > 1}, {"root.amount.btn_more", num_ < most}}) {
        need<Button>(path).setEnabled(isOn);
        need(path).setOpacity(isOn ? 255 : 90);
    }
}
