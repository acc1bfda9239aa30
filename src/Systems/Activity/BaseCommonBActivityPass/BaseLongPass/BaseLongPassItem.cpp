/*
 * Builds one row from its layout, shows it as locked, open or bought, and carries a purchase
 * through to the dialog. A level fills in its reward and button, while the endless row shows what
 * a conversion costs and gives. Whether a row is bought or locked is worked out from curLevel and
 * index on each call, so fresh data is enough to move it on. Both ways of paying lead to
 * showPoints, which has the dialog fly the points and then refresh itself.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassItem.h"

#include "engine/core/Text.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassDialog.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"

BaseLongPassItem::BaseLongPassItem(Data data, BaseLongPassDialog& dialog, BaseLongPassControl& passCtl)
    : data_(std::move(data)), dialog_(dialog), ctl(passCtl),
      root_(add(CreatorUITools::getInstance().createUi("long_pass/ui/level_row")).need("root"))
{
    setName(format("level_%d", data_.index));
    initBackground();
    // initReward has to run before the two calls below: it fills benefits_, which the button of a
    // money level shows, and hasPoints_, which decides whether Node_Pass appears. The endless row
    // leaves both at their defaults.
    isEndless() ? initEndless() : initReward();
    initPurchaseButton();
    refreshNodeView();
}

float BaseLongPassItem::rowHeight() const
{
    constexpr float kForBenefits = 20;
    // The scale counts because a final level is drawn at 1 / 0.92: a Node_Size 184 high takes 184
    // / 0.92 + 20 = 220.
    return root_.need("Node_Size").height() * root_.scale().y + kForBenefits;
}

void BaseLongPassItem::initBackground()
{
    using enum Data::Kind;
    root_.setScale(data_.kind == Final ? 1 / 0.92f : 1);
    root_.need("Node_Bg.Node_Normal").setVisible(data_.kind == Normal);
    root_.need("Node_Bg.Node_Final").setVisible(data_.kind == Final);
    for (const char* part : {"Node_Bg.Node_Endless", "Node_Converse", "Button_Tip"})
        root_.need(part).setVisible(isEndless());
    root_.need("Node_Bg.Node_Index").setVisible(!isEndless());
    root_.need<Label>("Node_Bg.Node_Index.Label_Index").setText(std::to_string(data_.index));
    root_.need("Node_Divide").setVisible(data_.index > 1);
}

/// Points have a badge of their own. The tokens of the pass's own event are left for the benefits of a level
/// that costs money.
void BaseLongPassItem::initReward()
{
    bool isForMoney = data_.prize.has("product");
    Value prize = isForMoney ? data_.goods["benefits"] : data_.prize;
    double points = prize[ctl.pointKey()].number();
    hasPoints_ = points > 0;
    root_.need<Label>("Node_Pass.Label_Cnt").setText(format("%.0f", points));

    int id = ctl.getActId();
    Rewards rewards = isForMoney ? Rewards::sold(prize) : Rewards::described(prize);
    std::erase_if(rewards, [](const Reward& reward) { return reward.kind == RewardKind::Point; });
    // An id that ends in 3 looks for the tokens of the id before it: 1203 matches the variant
    // "1202", while 1204 matches "1204".
    auto isOwn = [tokenId = std::to_string(id % 10 == 3 ? id - 1 : id)](const Reward& reward) {
        return reward.kind == RewardKind::Token && reward.variant == tokenId;
    };
    // The event's own tokens are copied out before the erase below drops them from the rewards
    // that the row lays out.
    for (const Reward& reward : rewards)
        if (isOwn(reward)) benefits_.push_back(reward);
    std::erase_if(rewards, isOwn);
    CommonRewardLayout::fill(
        root_.need("Node_Reward"), rewards,
        {.cell = {.size = 112, .num_scale = 1.1f, .common_item_btn = true}, .spacing = -8, .maxWidth = 172});
}

void BaseLongPassItem::initEndless()
{
    Rewards gained = Rewards::described(data_.prize);
    root_.need<Sprite>("Node_Converse.token").setPicture(IconFlights::tokenPictureOf(ctl.getActivityName()));
    root_.need<Label>("Node_Converse.Label_PassCnt").setText(format("%.0f", data_.price));
    // With no reward described, the whole part stays hidden and front() is not reached.
    root_.need("Node_Converse").setVisible(!gained.empty());
    if (!gained.empty())
        root_.need<Label>("Node_Converse.Label_ConverseCnt").setText(format("%.0f", gained.front().amount));
    auto& tip = root_.need<Button>("Button_Tip");
    tip.onClick([this] { dialog_.tipPanel().changeTipNodeShowHide(); });
    dialog_.tipPanel().setOpener(tip);
}

/// A money level without an offer gets no button.
void BaseLongPassItem::initPurchaseButton()
{
    Node& holder = root_.need("Node_PurchaseRoot.Node_Purchase");
    // This runs again whenever the row is unlocked or bought, so the old button has to go first.
    // For a bought level the holder then stays empty.
    holder.removeAllChildren();
    if (isEndless() || isBought()) return;
    UICommonButton::Options options{.touchFunc = [this] { onClickPurchaseBtn(); },
                                    .btn_size = 0.54,
                                    .btn_color = isLocked() ? "grey" : "green",
                                    .isCommonSpine = !isLocked()};
    // The token price is looked at first, so goods can only sell a level whose price is 0.
    if (data_.price > 0) {
        PurchaseBtn::createLargeBtn(holder, {RewardKind::Token, data_.price, std::to_string(ctl.getActId())},
                                    options);
    } else if (PurchaseBtn::priceOf(data_.goods) > 0) {
        PurchaseBtn::sell(holder, data_.goods, options);
        if (isLocked()) return;
        auto& benefits = holder.add(std::make_shared<BenefitsNode>(benefits_), -1);
        benefits.setScale(0.6f);
        benefits.setPosition(0, -28);
    }
}

void BaseLongPassItem::refreshLongPassItem(Data data)
{
    // The old state must be read before data_ is replaced. For level 5, curLevel going from 3 to 4
    // ends the lock (4 + 1 < 5 is false) and the button pops in; going from 4 to 5 makes it bought
    // and Sp_Get pops in instead.
    bool wasLocked = isLocked(), wasBought = isBought();
    data_ = std::move(data);
    if (wasLocked != isLocked() || wasBought != isBought()) {
        initPurchaseButton();
        ActionTools::scaleShow(root_.need(isBought() ? "Sp_Get" : "Node_PurchaseRoot"));
    }
    refreshNodeView();
}

void BaseLongPassItem::refreshNodeView()
{
    root_.need("Sp_Get").setVisible(isBought());
    root_.need("Node_Reward").setVisible(!isBought());
    root_.need("Node_Pass").setVisible(hasPoints_ && !isBought());
    root_.need("Node_PurchaseRoot.lock").setVisible(isLocked() && !isEndless());
    // For a level, neither locked nor bought means index == curLevel + 1, so this marks the one
    // level that can be bought now.
    root_.need("Node_Bg.next").setVisible(!isLocked() && !isBought());

    bool isDim = isEndless() && !ctl.isUnlockEndlessMode();
    root_.need("Sp_Lock").setVisible(isDim);
    for (const char* part : {"Node_Bg.Node_Endless", "Node_Converse"}) {
        root_.need(part).setCascade(true, true);
        root_.need(part).setColor(isDim ? Color{127, 127, 127} : Color{255, 255, 255});
    }
}

// --- Buying ---

void BaseLongPassItem::onClickPurchaseBtn()
{
    if (isLocked()) return Banner::show("Complete previous stages to unlock.");
    // A money level has price 0, so an empty token balance does not stop it here.
    if (data_.price > ctl.getTokens()) return Banner::show("Not enough token.");
    // Stops a second tap while the purchase runs. The controls come back with refreshMainView,
    // which showPoints calls after the points have flown.
    dialog_.setAllTouchEnabled(false);
    data_.price > 0 ? buyForTokens() : buyForMoney();
}

void BaseLongPassItem::buyForTokens()
{
    // The reply can arrive after the row is gone, hence the handle. A failed request goes through
    // the same handler with an empty Prize.
    auto answered = [self = Handle(*this)](const Prize& prize) {
        if (self) self->onCollectHolidaySale(prize);
    };
    ctl.requestCollectHolidaySale(BaseLongPassControl::CollectKind::Tokens,
                                  BaseLongPassControl::CollectScope::One, {},
                                  {answered, [answered] { answered({}); }});
}

void BaseLongPassItem::onCollectHolidaySale(const Prize& prize)
{
    // The reply is captured by value because the flight may end after `prize` has gone out of
    // scope.
    prize.flyFrom(root_.need("Node_Reward"), [this, reply = prize.reply()] { showPoints(reply); });
}

void BaseLongPassItem::buyForMoney()
{
    constexpr const char* kCheck = "buy_holiday_sale_pass";
    // False tells the caller that the row is gone or off the stage and that `next` was not taken.
    // With true, `next` is handed on and runs after the refresh.
    auto checkFunc = [self = Handle(*this)](const Value&, const Value& collected, const Once<>& next) {
        if (!self || !self->isRunning()) return false;
        self->showPoints(collected, next);
        return true;
    };
    PurchaseControl::getInstance().betterBuy(
        {.item_id = data_.goods["item_id"].integer(),
         .commodity_info = ctl.getCommodityInfo(),
         .payment_link_coins = data_.goods.at("benefits.payment_link_coins").number(),
         .register_key = {kCheck},
         .register_func = {{kCheck, checkFunc}}});
}

void BaseLongPassItem::showPoints(const Value& reply, const Once<>& done)
{
    // The callback holds the dialog and `done` but not the row. The refresh comes first, so
    // whatever `done` starts finds the new state on screen.
    dialog_.showCollectPointView(&root_.need("Node_Pass"), reply["delta_holiday_point"].number(),
                                 [&dialog = dialog_, done] {
                                     dialog.refreshMainView();
                                     done();
                                 });
}
