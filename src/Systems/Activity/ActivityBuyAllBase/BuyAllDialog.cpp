#include "src/Systems/Activity/ActivityBuyAllBase/BuyAllDialog.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

double priceOfProduct(const Value& product)
{
    return product["price"].number(4.99);
}

std::string coinsOfProduct(const Value& product)
{
    return FONTS::formatCoinsByCount(
        PrizeDataGenerator::getStoreCoins(product["benefits"].deepCopy())["coins"].number());
}

} // namespace

BuyAllDialog::BuyAllDialog(const std::string& name, const Value& data, std::string_view layout)
    : ActivityBaseDialogCreator(name, layout, data)
{
    constexpr float kPitch = 186;
    auto& hub = ActivityCenterControl::getInstance();
    const ActivityConfigEntry* entry = hub.getActivityConfig(name);
    Value products = entry ? entry->state()["product_info"].deepCopy() : Value();
    if (layout == kSharedLayout) dressOfferDialog(root(), ActivityLook::of(name));
    root().need("countdown").add(std::make_shared<CommonCountDownNode>()).updateWithTime([&hub, name] {
        return std::max(0.0, hub.getActivityLeftTime(name));
    });

    for (int i = 1; i <= 3 && products[i].isTable(); ++i) {
        Node& panel = root()
                          .need("reward_node")
                          .add(CreatorUITools::getInstance().createUi("activity_common/ui/buy_all_product"));
        panel.setName("reward_" + std::to_string(i));
        panel.setPosition(0, kPitch * static_cast<float>(1 - i));
        initRewardNode(panel, products[i]);
    }
    root().need("btn_buy").setVisible(products[4].isTable());
    root().need("pick_tip").setVisible(!products[4].isTable() && products.length() > 1);
    if (products[4].isTable()) initBuyAll(products[4]);
}

void BuyAllDialog::initRewardNode(Node& panel, const Value& product)
{
    panel.need<Label>("node_reward.coins_num").setText(coinsOfProduct(product));
    auto& regular = panel.need<Label>("price_label");
    regular.setText(
        FONTS::formatCoinsByCount(PrizeDataGenerator::getStoreOriginCoins(priceOfProduct(product))));
    ActionTools::drawLineOnNode(regular, {.lineDiffLength = 15, .diff_pos = {-7.5f, 0}, .runTime = 0});

    Rewards extras = Rewards::described(product["benefits"]);
    std::erase_if(extras, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
    CommonRewardLayout::fill(
        panel.need("node_reward.extra_node"), extras,
        {.cell = {.size = 100, .num_scale = 1.1f, .isPlus = true, .common_item_btn = true},
         .spacing = 14,
         .maxWidth = 320});
    buyButtons_.push_back(&UICommonButton::create(
        panel.need("buy_btn"), {.label_str = PurchaseControl::getLocalizationPrice(priceOfProduct(product)),
                                .touchFunc = purchaseOf(product),
                                .btn_size = 3,
                                .btn_color = "violet",
                                .isCommonSpine = false}));
}

void BuyAllDialog::initBuyAll(const Value& product)
{
    Node& holder = root().need("btn_buy.btn");
    auto& coins = root().need<Label>("btn_buy.coins_num");
    coins.setText(coinsOfProduct(product));
    LabelTools::adaptForTwoElement(root().need("btn_buy.coin"), coins, 460);
    holder.add(std::make_shared<BenefitsNode>(product["benefits"]), -1).setPosition(0, -53);
    buyButtons_.push_back(&UICommonButton::create(
        holder, {.label_str = "BUY ALL " + PurchaseControl::getLocalizationPrice(priceOfProduct(product)),
                 .touchFunc = purchaseOf(product),
                 .is_pop = true}));
}

std::function<void()> BuyAllDialog::purchaseOf(const Value& product)
{
    return [self = Handle(*this), product] {
        PurchaseControl::getInstance().betterBuy(
            {.item_id = product["item_id"].integer(1510),
             .callback =
                 [self](const Value&) {
                     if (self) self->purchaseBtnCallback();
                 },
             .commodity_info = Commodity_Config::PICK_ONE_BRIEFCASE,
             .payment_link_coins = product.at("benefits.payment_link_coins").number()});
    };
}

void BuyAllDialog::purchaseBtnCallback()
{
    delegateCallbackToPurchaseQueue();
    if (!isEventsCenterPage()) return hide();
    PopupController::getInstance().clearPopupDialog(activityName + "_popup");
    for (Button* button : buyButtons_) button->setEnabled(false); // an offer sells once
}
