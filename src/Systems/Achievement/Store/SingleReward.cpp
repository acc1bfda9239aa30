/*
 * Builds one item of the token store and keeps its price button in step with what the player owns
 * and can afford. The constructor fills the layout once from the item's reward, while updateState
 * picks the sold-out, normal or dim look and can be called again whenever ownership or tokens
 * change. A tap asks AchievementController afresh, so its outcome doesn't depend on when the look
 * was last updated.
 */
#include "src/Systems/Achievement/Store/SingleReward.h"

#include "engine/core/Text.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Store/TokenMarket.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"

SingleReward::SingleReward(const MarketItem& item) : item_(item)
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/single_reward", *this);
    Reward reward = TokenMarket::rewardOf(item);
    setName("item_" + reward.name());
    need<Label>("root.name").setText(TokenMarket::titleOf(reward));
    RewardCell::Style style{.size = 150, .common_item_btn = true};
    if (item.type == MarketItem::Type::Background) style.icon_scale = 1.65f; // a wide picture
    CommonRewardLayout::fill(need("root.reward"), {reward}, {.cell = style});

    updateState(AchievementController::getInstance().isOwned(item));
    Node& price = need("root.btn_node");
    price.need<Label>("token_node.count").setText(FONTS::format(item.price, true));
    auto& button = price.need<Button>("btn");
    button.setSwallows(false);
    button.setPressedNode(price);
    button.onClick([this] { onClicked(); });
}

void SingleReward::updateState(bool collected)
{
    // A balance equal to the price is enough: at a price of 50, 50 tokens show "normal" and 49
    // show "dim".
    bool isAffordable = AchievementController::getInstance().getToken() >= item_.price;
    need("root.available").setVisible(item_.ownedList() && !collected);
    Node& price = need("root.btn_node");
    price.need("sold_out").setVisible(collected);
    price.need("token_node").setVisible(!collected);
    price.need("normal").setVisible(!collected && isAffordable);
    price.need("dim").setVisible(!collected && !isAffordable);
}

void SingleReward::setClickable(bool isClickable, std::function<void()> clicked)
{
    auto& button = need<Button>("root.btn_node.btn");
    button.setVisible(isClickable);
    // Without `clicked` the current handler stays, so a call that only changes the visibility
    // keeps the redeem dialog working.
    if (clicked) button.onClick(std::move(clicked));
}

void SingleReward::onClicked() const
{
    const AchievementController& ctl = AchievementController::getInstance();
    if (ctl.isOwned(item_)) return Banner::show("You already redeemed it!");
    // At a price of 80 with 65 tokens, `missing` is 15 and the banner asks for 15 more. From 80
    // tokens on it is zero or negative and the dialog opens.
    if (int missing = item_.price - ctl.getToken(); missing > 0)
        return Banner::show(counted("Need {} more Point(s)!", missing));
    PopupController::getInstance().popupDialogDirectly(
        "achievement_store_collect_dialog", {{"type", TokenMarket::typeOf(item_)}, {"index", item_.index}});
}
