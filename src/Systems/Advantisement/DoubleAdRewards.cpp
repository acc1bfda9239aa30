/*
 * Builds the view that offers the booster and, once it is bought, shows how long it still runs.
 * The layout has two halves, and updatePurchaseState shows one of them by the purchased flag of
 * AdvantisementControl. The offer is filled once, in the constructor, while the booster's half is
 * filled when it is first shown. A click on the offer only hands the product to PurchaseControl;
 * the halves change places when the update event arrives. The same view serves as a popup and,
 * scaled down, as a page of the activity center.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Sells the booster that doubles advert rewards. Once it is bought, shows its time and leads to the marquee.
class DoubleAdRewards : public CreatorNode {
public:
    DoubleAdRewards() : CreatorNode("advantisement/double_ad_rewards/ui/main")
    {
        EventCenter::registerObjectEvent(
            EVENTNAMES::ADVERTISE::UPDATE_DOUBLE_AD_REWARDS, [this](const Value&) { updatePurchaseState(); },
            *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::ADVERTISE::DOUBLE_AD_REWARDS_END, [this](const Value&) { expire(); }, *this);
        if (!ctl_.getDoubleAdRewardsPurchased()) initPurchaseNode();
        updatePurchaseState();
    }

private:
    // One clock serves both halves: the offer's time before the purchase and the booster's after
    // it. It is static so that the countdowns can take it as a plain function and ask again.
    static double secondsLeft() { return AdvantisementControl::getInstance().getDoubleAdRewardsLeftTime(); }

    void updatePurchaseState()
    {
        bool isBought = ctl_.getDoubleAdRewardsPurchased();
        purchase_.setVisible(!isBought);
        booster_.setVisible(isBought);
        // An empty btn_node stands for a half that is not filled yet. This relies on
        // initBoosterNode putting the button there; otherwise each update event would start the
        // countdown anew.
        if (isBought && booster_.need("btn_node").children().empty()) initBoosterNode();
    }

    void initPurchaseNode()
    {
        constexpr double kLowestPrice = 0.99;
        // The benefits are copied deeply, so that nothing written to the copy reaches the product
        // that the button sells.
        Value product = ctl_.getDoubleAdRewardsProduct(), benefits = product["benefits"].deepCopy();
        showCoins(PrizeDataGenerator::getStoreCoins(benefits)["coins"].number());

        Node& place = purchase_.need("btn_node");
        PurchaseBtn::sell(place, product, {.touchFunc = [this] { onClickBuy(); }}, kLowestPrice);
        place.add(std::make_shared<BenefitsNode>(benefits), -1).setPosition(0, -53);

        auto& countdown = purchase_.need("time_node").add(std::make_shared<CommonCountDownNode>());
        countdown.updateBg("#advantisement/double_ad_rewards/textures/main/time_bg.png");
        countdown.updateWithTime(secondsLeft, [this] {
            // After a purchase this countdown still exists in the hidden half, and its end must
            // not close the booster's view. DOUBLE_AD_REWARDS_END does that.
            if (!ctl_.getDoubleAdRewardsPurchased()) expire(); // the server sells it no longer
        });
    }

    void showCoins(double coins)
    {
        for (const char* part : {"plus_lbl", "coin_bg", "coin_node"})
            purchase_.need(part).setVisible(coins > 0);
        Node& amount = purchase_.need("coin_node");
        amount.need<Label>("lbl").setText(FONTS::formatCoinsByCount(coins, 11));
        auto& row = CreatorLayout::on(amount);
        row.setType(CreatorLayout::Row);
        row.setResize(1);
        row.setSpacingX(4);
        // The row is laid out last, because the label's width depends on the text set above.
        row.updateLayout();
    }

    void initBoosterNode()
    {
        CountDownLabel::start(booster_.need<Label>("time_node.lbl"), secondsLeft);
        UICommonButton::create(booster_.need("btn_node"), {"GO WATCH NOW!", [this] { onClickWatch(); }});
    }

    void onClickBuy()
    {
        // The product is read again at the click, as it may have changed since the button was
        // made. Without an item_id there is nothing to buy, and the view closes.
        Value product = ctl_.getDoubleAdRewardsProduct();
        if (!product["item_id"]) return hide();
        PurchaseControl::getInstance().betterBuy(
            {.item_id = product["item_id"].integer(),
             .commodity_info = Commodity_Config::DOUBLE_AD_REWARDS,
             .prizeType = "double_ad_rewards",
             .payment_link_coins = product["benefits"]["payment_link_coins"].number(),
             .extra_params = {{"tip", "Adverts pay twice as much now!"}}});
    }

    void onClickWatch()
    {
        // This is checked before hide, so that the view stays open when there is no advert to
        // watch.
        if (!ctl_.checkWatchAds()) return ctl_.showNoAdsDialog();
        hide();
        PopupController::getInstance().popupDialogDirectly("ad_marquee", {{"from", "double_ad_rewards"}});
    }

    // These three are bound after the base class is constructed and before the constructor's body
    // runs, so the body and its handlers can use them.
    AdvantisementControl& ctl_ = AdvantisementControl::getInstance();
    Node& purchase_ = root().need("purchase_node");
    Node& booster_ = root().need("booster_node");
};

const Popup<DoubleAdRewards> doubleAdRewardsPopup("double_ad_rewards_popup", {"double_ad_rewards"});

const ClassRegistry::Entry
    doubleAdRewardsPage("Systems/Advantisement/DoubleAdRewardsCenterDialog", [](const Value&, const Once<>&) {
        auto page = std::make_shared<Node>();
        page->setScale(0.9f);
        // The temporary pointer ends with this statement, so the page has to hold the view from
        // here on.
        std::make_shared<DoubleAdRewards>()->showInActivityCenter(*page);
        return page;
    });

} // namespace
