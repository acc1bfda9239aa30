/*
 * Sells an activity's products in one of two forms: rows, with a further button for product 4 if
 * there is one, or choices side by side of which the player picks one. The constructor reads the
 * hub's state, chooses the form, adds a panel for each product and then marks what is already
 * sold. Every button buys through purchaseOf(), whose callback ends in purchaseBtnCallback(). That
 * either hides the dialog or, on a page of the events center, brings the panels up to date. All
 * buy buttons are gathered in buyButtons_, so that showAsOver() can disable them together.
 */
#include "src/Systems/Activity/ActivityBuyAllBase/BuyAllDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr double kUsualPrice = STORE_ITEMS::kUnnamedOfferPrice;

void showCoins(const Value& product, Label& label, Node* icon)
{
    // The coins are worked out on a copy, which keeps the product's own benefits as they came.
    double coins = PrizeDataGenerator::getStoreCoins(product["benefits"].deepCopy())["coins"].number();
    Known::show(label, coins > 0, FONTS::formatCoinsByCount(coins), icon);
}

} // namespace

BuyAllDialog::BuyAllDialog(const std::string& name, const Value& data, std::string_view layout)
    : ActivityBaseDialogCreator(name, layout, data)
{
    auto& hub = ActivityCenterControl::getInstance();
    const ActivityConfigEntry* entry = hub.getActivityConfig(name);
    // A name without an entry gives an empty state, and so a dialog without products.
    Value state = entry ? entry->state() : Value();
    Value products = state["product_info"].deepCopy();
    if (layout == kSharedLayout) dressOfferDialog(root(), ActivityLook::of(name));
    root().need("countdown").add(std::make_shared<CommonCountDownNode>()).updateWithTime([&hub, name] {
        // The time left may fall below zero once the activity is over, so the countdown is held at
        // 0.
        return std::max(0.0, hub.getActivityLeftTime(name));
    });

    // A list of flags belongs to a sale that sells each of them.
    sellsEach_ = products[4].isTable() || state["purchase_flag"].isTable();
    // Two products without a fourth, and with a plain flag, are a choice; a single product is
    // shown as a row.
    bool isPick = !sellsEach_ && products.length() > 1;
    isPick ? addChoices(products) : addRows(products);
    // The numbers in `sold` match the panel names given by addProduct(), so the panels have to
    // exist by now. A number without a panel is skipped.
    for (const Value& number : state["sold"].list())
        if (Node* panel = root().find("reward_node.reward_" + number.toText())) markSold(*panel);
    root().need("btn_buy").setVisible(products[4].isTable());
    root().need("pick_tip").setVisible(isPick);
    if (products[4].isTable()) initBuyAll(products[4]);
    // A flag of 1 means that nothing is left to buy. In a choice, the first number in `sold` names
    // the panel that stays bright.
    if (state["purchase_flag"] == 1)
        showAsOver(isPick ? root().find("reward_node.reward_" + state["sold"][1].toText()) : nullptr);
}

void BuyAllDialog::addRows(const Value& products)
{
    bool hasBuyAll = products[4].isTable(); // its button stands below them
    // With the button for everything, the first two rows lie at 0 and -186; without it they lie at
    // -84 and -320.
    float pitch = hasBuyAll ? 186 : 236, first = hasBuyAll ? 0 : -84;
    for (int i = 1; i <= kMostProducts && products[i].isTable(); ++i)
        addProduct("activity_common/ui/buy_all_product", products, i, 4)
            .setPosition(0, first + pitch * static_cast<float>(1 - i));
}

/// Side by side, each with the thing that the offer is named after. The better the product, the larger it is.
void BuyAllDialog::addChoices(const Value& products)
{
    constexpr float kPitch = 212, kBelowRows = -260, kWidestSum = 172, kSmallest = 0.74f, kGrowth = 0.13f;
    ActivityLook look = ActivityLook::of(activityName);
    int count = std::min(kMostProducts, static_cast<int>(products.length()));
    std::vector<Label*> sums;
    float sumScale = 1;
    for (int i = 1; i <= count && products[i].isTable(); ++i) {
        Node& panel = addProduct("activity_common/ui/buy_all_choice", products, i, 1);
        // The row is centred on 0: two choices stand at -106 and 106.
        panel.setPosition(kPitch * (static_cast<float>(i) - static_cast<float>(count + 1) / 2), kBelowRows);
        auto& picture = panel.need<Sprite>("motif");
        picture.setPicture(ActivityLook::pictureOf(look.motif));
        // The first picture gets a scale of 0.87 and the second 1.
        picture.setScale(kSmallest + kGrowth * static_cast<float>(i));
        panel.need("glow").setColor(look.light);
        auto& pick = panel.need<Button>("pick_btn");
        pick.setPressedNode(picture);
        pick.onClick(purchaseOf(products[i], &panel));
        // The panel's buy button was added by initRewardNode() already. The picture sells the same
        // product, so it has to be disabled along with it.
        buyButtons_.push_back(&pick);
        sums.push_back(&panel.need<Label>("node_reward.coins_num"));
        // All sums share the scale that the widest one needs: with widths of 172 and 215 both get
        // 0.8. The scale never goes above 1, and the lower limit of 1 on the width avoids a
        // division by zero for an empty text.
        sumScale = std::min(sumScale, kWidestSum / std::max(1.f, sums.back()->textSize().width));
    }
    for (Label* sum : sums) sum->setScale(sumScale);
}

Node& BuyAllDialog::addProduct(std::string_view layout, const Value& products, int number, size_t perLine)
{
    // The name is how the constructor finds the panel again for a product that is sold.
    Node& panel = root().need("reward_node").add(CreatorUITools::getInstance().createUi(layout));
    panel.setName("reward_" + std::to_string(number));
    initRewardNode(panel, products[number], perLine);
    return panel;
}

void BuyAllDialog::initRewardNode(Node& panel, const Value& product, size_t perLine)
{
    showCoins(product, panel.need<Label>("node_reward.coins_num"), panel.find("node_reward.coin"));
    auto& regular = panel.need<Label>("price_label");
    regular.setText(FONTS::formatCoinsByCount(
        PrizeDataGenerator::getStoreOriginCoins(PurchaseBtn::priceOf(product, kUsualPrice))));
    ActionTools::drawLineOnNode(regular, {.lineDiffLength = 15, .diff_pos = {-7.5f, 0}, .runTime = 0});

    Rewards extras = Rewards::described(product["benefits"]);
    // Coins have their own label above, and would be shown twice if they stayed among the extras.
    std::erase_if(extras, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
    CommonRewardLayout::fill(
        panel.need("node_reward.extra_node"), extras,
        {.cell = {.size = 100, .num_scale = 1.1f, .isPlus = true, .common_item_btn = true},
         .spacing = 14,
         .perLine = perLine,
         .maxWidth = panel.need("bg").width() - 20});
    buyButtons_.push_back(PurchaseBtn::sell(
        panel.need("buy_btn"), product,
        {.touchFunc = purchaseOf(product, &panel), .btn_size = 3, .isCommonSpine = false}, kUsualPrice));
}

void BuyAllDialog::initBuyAll(const Value& product)
{
    Node& holder = root().need("btn_buy.btn");
    auto& coins = root().need<Label>("btn_buy.coins_num");
    showCoins(product, coins, &root().need("btn_buy.coin"));
    // Called after the sum is set, since the place of icon and label depends on its width.
    LabelTools::adaptForTwoElement(root().need("btn_buy.coin"), coins, 460);
    holder.add(std::make_shared<BenefitsNode>(product["benefits"]), -1).setPosition(0, -53);
    buyButtons_.push_back(PurchaseBtn::sell(
        holder, product, {.label_str = "BUY ALL ", .touchFunc = purchaseOf(product), .is_pop = true},
        kUsualPrice));
}

std::function<void()> BuyAllDialog::purchaseOf(const Value& product, Node* panel)
{
    // The purchase may end after the dialog has gone, so the callback tests the handle first. The
    // bare panel pointer is used only behind that test, as the panel belongs to the dialog. It is
    // null for the button that buys everything.
    return [self = Handle(*this), product, panel] {
        PurchaseControl::getInstance().betterBuy(
            {.item_id = product["item_id"].integer(STORE_ITEMS::kUnnamedOffer),
             .callback =
                 [self, panel](const Value&) {
                     if (self) self->purchaseBtnCallback(panel);
                 },
             .commodity_info = Commodity_Config::PICK_ONE_BRIEFCASE,
             .payment_link_coins = product.at("benefits.payment_link_coins").number()});
    };
}

void BuyAllDialog::markSold(Node& panel)
{
    auto& button = panel.need<UICommonButton>("buy_btn.btn");
    button.setCaption("SOLD");
    button.setEnabled(false);
}

void BuyAllDialog::purchaseBtnCallback(Node* bought)
{
    // Done on both paths, before the dialog can hide.
    delegateCallbackToPurchaseQueue();
    if (!isEventsCenterPage()) return hide();
    // A page of the events center stays open, so the sale's popup, which has this key by default,
    // is cleared here.
    PopupController::getInstance().clearPopupDialog(activityName + "_popup");
    Value state = ActivityCenterControl::getInstance().getActivityConfig(activityName)->state();
    if (bought) markSold(*bought);
    // One purchase ends a choice, and buying everything ends any sale. Where each product is sold
    // by itself, the others stay on offer until the flag becomes 1. Only a sale that is not of
    // that kind passes the bought panel on, to set it apart from the rest.
    if (!sellsEach_ || !bought || state["purchase_flag"] == 1) showAsOver(sellsEach_ ? nullptr : bought);
}

void BuyAllDialog::showAsOver(const Node* picked)
{
    for (Button* button : buyButtons_) button->setEnabled(false);
    // With no picked panel, none is dimmed.
    for (const auto& panel : root().need("reward_node").children())
        if (picked && panel.get() != picked) panel->setOpacity(90);
    Node& buyAll = root().need("btn_buy");
    auto& tip = root().need<Label>("pick_tip");
    // Has to be asked before the next line hides the node. The tip then takes the place of the
    // button.
    if (buyAll.isVisible()) tip.setPosition(buyAll.need("btn").position());
    buyAll.setVisible(false);
    tip.setText("It is yours now. Enjoy!");
    tip.setVisible(true);
}
